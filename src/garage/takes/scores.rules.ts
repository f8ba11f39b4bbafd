import { clamp } from "@/lib/numbers";
import { numeric } from "@/lib/read";
import { counted } from "@/lib/text";
import { mixColor } from "@/ui/mixColor.rules";
import type { CarCard } from "./takeRecords.rules";

export const SCORE_MIN = 1;
export const SCORE_MAX = 10;
export const SCORES = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10];
export const SCORE_SCALE_LABELS = ["Avoid", "Mixed", "Good", "Loved"];

export function clampScore(value: unknown) {
  const score = numeric(value);
  return score === null ? null : clamp(Math.round(score), SCORE_MIN, SCORE_MAX);
}

export function scoreLabel(score: number | null | undefined) {
  if (score == null || Number.isNaN(score)) return "No takes yet";
  if (score < 4) return "Avoid";
  if (score < 5.5) return "Mixed";
  if (score < 7) return "Decent";
  return score < 8.5 ? "Good" : "Loved";
}

export const formatScore = (score: number) => (Math.round(score * 10) / 10).toFixed(1);

export function formatScoreLine(card: Pick<CarCard, "score" | "takeCount" | "verifiedCount"> | null | undefined) {
  const takes = Math.round(card?.takeCount || 0);
  if (card?.score == null || takes <= 0) return "No takes yet";
  return `${formatScore(card.score)} · ${takeCounts(takes, Math.round(card.verifiedCount))}`;
}

/** "12 takes · 3 verified owners" */
export const takeCounts = (takes: number, verified: number) =>
  counted(takes, "take") + (verified > 0 ? ` · ${counted(verified, "verified owner")}` : "");

export function scoreColor(score: unknown, { red, green, neutral }: Record<"red" | "green" | "neutral", string>) {
  const whole = clampScore(score) ?? SCORE_MIN;
  return whole < 5.5 ? mixColor(red, neutral, (whole - 1) / 4.5) : mixColor(neutral, green, (whole - 5.5) / 4.5);
}
