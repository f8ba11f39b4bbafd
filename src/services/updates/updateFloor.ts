export const UPDATE_ROUTE = "/update-required";

export const updateRequired = () => false;
export async function checkUpdateFloor(_force = false) {}

/** What the root layout does with the update screen. */
export function updateGateStep(required: boolean, path: string) {
  const there = path === UPDATE_ROUTE;
  if (required === there) return null;
  return required ? "show" : "leave";
}
