import { C } from "@/ui/theme";
import { clampStance, stanceColor } from "./stance.rules";

export const stanceFill = (stance: number) => stanceColor(stance, { red: C.red, green: C.green, neutral: C.fgSubtle });

/** The scale's neutral colour is too faint for text. */
export const stanceInk = (stance: number) => (clampStance(stance) === 0 ? C.fgMuted : stanceFill(stance));

/** For a shop's total score, which has no upper or lower limit. */
export function scoreInk(score: number, atZero: string = C.fg) {
  if (score === 0) return atZero;
  return score > 0 ? C.green : C.red;
}
