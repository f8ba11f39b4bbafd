export const STEP_COUNT = 7;

/** The steps with special rules in the flow. */
export const STEP = { city: 1, photos: 5, garage: 6 };

/** Members who already have a car skip the step that adds one. */
const goesAround = (step: number, hasCar: boolean) => step === STEP.garage && hasCar;

export function nextStep(step: number, hasCar: boolean) {
  const next = Math.min(STEP_COUNT, step + 1);
  return goesAround(next, hasCar) ? next + 1 : next;
}

export function stepBefore(step: number, hasCar: boolean) {
  const before = Math.max(1, step - 1);
  return goesAround(before, hasCar) ? before - 1 : before;
}
