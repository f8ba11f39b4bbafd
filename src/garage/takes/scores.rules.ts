import { clamp } from "@/lib/numbers";
import { numeric } from "@/lib/read";
import { counted } from "@/lib/text";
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

const HEX = /^#([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i;
const FUNCTIONAL = /^rgba?\(((?:\s*\d*\.?\d+\s*,){2,3}\s*\d*\.?\d+\s*)\)$/;

/** Red, green, blue and alpha. */
function readColor(color: string) {
  const hex = HEX.exec(color)?.[1];
  if (hex) {
    const pairs = (hex.length === 3 ? hex.replace(/./g, "$&$&") : hex).match(/../g) ?? [];
    const [red = 0, green = 0, blue = 0, alpha = 255] = pairs.map((pair) => Number.parseInt(pair, 16));
    return [red, green, blue, alpha / 255];
  }
  const numbers = FUNCTIONAL.exec(color)?.[1]?.split(",").map(Number);
  return numbers && [...numbers, 1].slice(0, 4);
}

export function mixColor(from: string, to: string, t: number) {
  const share = clamp(t || 0, 0, 1);
  const [start, end] = [readColor(from), readColor(to)];
  if (!start || !end) return share < 0.5 ? from : to;
  const mixed = start.map((channel, index) => channel + ((end[index] ?? 0) - channel) * share);
  const rgb = mixed.slice(0, 3).map((channel) => clamp(Math.round(channel), 0, 255));
  return `rgba(${rgb.join(",")},${Number(clamp(mixed[3] ?? 1, 0, 1).toFixed(3))})`;
}

export function scoreColor(score: unknown, { red, green, neutral }: Record<"red" | "green" | "neutral", string>) {
  const whole = clampScore(score) ?? SCORE_MIN;
  return whole < 5.5 ? mixColor(red, neutral, (whole - 1) / 4.5) : mixColor(neutral, green, (whole - 5.5) / 4.5);
}
