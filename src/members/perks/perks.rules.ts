const STEPS = [50, 25, 10, 5, 1];

/** Shortcuts for choosing a level: the highest reached, and a few round ones below it. */
export const levelPicks = (reached: number) => [reached, ...STEPS.filter((level) => level < reached)];

/** Moves the choice one level up or down. Null means the level reached, where stepping begins. */
export function stepLevel(choice: number | null, by: 1 | -1, reached: number) {
  return Math.min(Math.max((choice ?? reached) + by, 1), reached);
}
