export const STEP_COUNT = 7;

/** The steps that the others go around or back to. */
export const STEP = { city: 1, photos: 5, garage: 6 };

/** Whoever has a car isn't asked for the first one. */
const goesAround = (step: number, hasCar: boolean) => step === STEP.garage && hasCar;

export function nextStep(step: number, hasCar: boolean) {
  const next = Math.min(STEP_COUNT, step + 1);
  return goesAround(next, hasCar) ? next + 1 : next;
}

export function stepBefore(step: number, hasCar: boolean) {
  const before = Math.max(1, step - 1);
  return goesAround(before, hasCar) ? before - 1 : before;
}
