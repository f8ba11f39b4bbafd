/** Whether this build may no longer run. */
export function useUpdateFloor() {
  return false;
}
