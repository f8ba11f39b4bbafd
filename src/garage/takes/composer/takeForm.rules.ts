import { latinDigits } from "@/lib/money";
import { numeric, text } from "@/lib/read";
import { cutText } from "@/lib/text";
import type { CarTake, Ownership, TakeEdit, TakeIssue } from "../takeRecords.rules";
import { ISSUE_SUMMARY_MAX } from "../takes.rules";

export type TakeCar = { make: string; model: string; year: number };

export type TakeForm = {
  score: number | null;
  ownership: Ownership;
  text: string;
  topics: string[];
  hasIssue: boolean;
  issueSummary: string;
  odometer: string;
  unit: "km" | "mi";
  named: boolean;
};

export function carOfParams(params: Record<string, unknown>): TakeCar | null {
  const make = text(params.make);
  const model = text(params.model);
  const year = Number.parseInt(text(params.year), 10);
  return make && model && Number.isFinite(year) ? { make, model, year } : null;
}

/** The form's values for a take, or an empty form. */
export const formOf = (take?: CarTake): TakeForm => ({
  score: take?.score ?? null,
  ownership: take?.ownership ?? "opinion",
  text: take?.text ?? "",
  topics: take?.topics ?? [],
  hasIssue: !!take?.issue,
  issueSummary: take?.issue?.summary ?? "",
  odometer: String(take?.issue?.atKm ?? take?.issue?.atMiles ?? ""),
  unit: take?.issue?.atKm === null && take.issue.atMiles !== null ? "mi" : "km",
  named: take?.author.named ?? false,
});

/**
 * What the member has filled in for a new take. An earlier take on the same car keeps the rest, such as the problem that
 * it reports, but not whether it shows the member's name: a text that was written without it must not appear under it.
 */
export const filledIn = ({ score, ownership, text, topics, named, ...issue }: TakeForm): Partial<TakeForm> => ({
  score,
  text,
  named,
  ...(ownership === "owner" && { ownership }),
  ...(topics.length > 0 && { topics }),
  ...(issue.hasIssue && issue),
});

export function issueOf({ hasIssue, issueSummary, odometer, unit }: TakeForm): TakeIssue | null {
  const summary = cutText(issueSummary.trim(), ISSUE_SUMMARY_MAX);
  if (!hasIssue || !summary) return null;
  const reading = numeric(latinDigits(odometer));
  if (reading === null || reading < 0) return { summary };
  return { summary, [unit === "km" ? "atKm" : "atMiles"]: Math.round(reading) };
}

export const editOf = (form: TakeForm, score: number): TakeEdit => ({
  score,
  ownership: form.ownership,
  text: form.text.trim(),
  topics: form.topics,
  issue: issueOf(form),
  named: form.named,
});

export const isTakeOn = (take: TakeCar, { make, model, year }: TakeCar) =>
  take.year === year &&
  take.make.toLowerCase() === make.toLowerCase() &&
  take.model.toLowerCase() === model.toLowerCase();

/** The composer's route parameters for editing a take. */
export const editParams = (edit: string, modelSlug: string, { make, model, year }: TakeCar) => ({
  edit,
  ...(modelSlug && { modelSlug }),
  make,
  model,
  year: String(year),
});
