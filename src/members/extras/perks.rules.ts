const STEPS = [50, 25, 10, 5, 1];

/** The levels that are one tap away: the highest reached, and a few round ones below it. */
export const levelPicks = (reached: number) => [reached, ...STEPS.filter((level) => level < reached)];

/** The choice one level up or down. Null stands for the real level, from which the first step starts. */
export function stepLevel(choice: number | null, by: 1 | -1, reached: number) {
  return Math.min(Math.max((choice ?? reached) + by, 1), reached);
}
