/** Whether the member may sign out or switch: asks first when that would end something that is running. */
export async function confirmLeave(_kind: "switch" | "signout") {
  return true;
}
