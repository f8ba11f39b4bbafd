import { C } from "@/ui/theme";
import { scoreColor } from "./scores.rules";

/** A score's colour in the active palette. */
export const scoreTint = (score: number) => scoreColor(score, { red: C.red, green: C.green, neutral: C.fgSubtle });
