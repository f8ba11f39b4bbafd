import { countOf, number, oneOf, record, text } from "@/lib/read";
import { dotted } from "@/lib/text";
import type { MaybeMeet } from "../meet.rules";

export const BUSY_LEVELS = ["cozy", "steady", "busy", "packed"] as const;

/** The number of members on site from which a meet is shown as live. */
export const LIVE_MIN = 3;

/** The values that a member can report. The service responds with one of its four levels. */
export const REPORT_SCALE = [
  { value: 1, label: "A few cars" },
  { value: 2, label: "Cozy" },
  { value: 3, label: "Steady" },
  { value: 4, label: "Busy" },
  { value: 5, label: "Packed" },
] as const;

/** Only `level` and `label` are validated here; the other fields are read where they are used. */
export type MeetBusy = {
  level: (typeof BUSY_LEVELS)[number];
  label: string;
  going?: unknown;
  typicalVerified?: unknown;
  liveHere?: unknown;
  reported?: unknown;
};

export type BusyReport = { open: true; night: string; mine: number | null };

type MaybeBusy = MeetBusy | null | undefined;

const isBusy = (value: unknown): value is MeetBusy =>
  oneOf(BUSY_LEVELS, record(value).level) !== null && text(record(value).label) !== "";

export const busyOf = (meet: MaybeMeet) => (isBusy(meet?.busy) ? meet.busy : null);

export function liveHereOf(busy: MaybeBusy) {
  const here = countOf(busy?.liveHere);
  return here >= LIVE_MIN ? here : null;
}

export function busyChipText(busy: MaybeBusy) {
  const here = liveHereOf(busy);
  return here ? `Live · ${here} here` : (busy?.label ?? null);
}

export const goingLine = (count: unknown, over = false) =>
  countOf(count) > 0 ? `${countOf(count)} ${over ? "went" : "going"}` : "";

/** "5 here now · Usually ~40 verified · 23 going" */
export function busyDetailLine(busy: MaybeBusy, over = false) {
  const here = liveHereOf(busy);
  const typical = number(busy?.typicalVerified);
  const parts = [!over && here && `${here} here now`, typical > 0 && `Usually ~${typical} verified`];
  return dotted(...parts, goingLine(busy?.going, over));
}

/** "Reported by 3 people · 12 min ago" */
export function reportedLine(busy: MaybeBusy, now = Date.now()) {
  const { count, lastAt } = record(busy?.reported);
  if (number(count) < 1) return "";
  const line = `Reported by ${count} ${count === 1 ? "person" : "people"}`;
  if (!Number.isFinite(lastAt)) return line;
  const minutes = countOf((now - number(lastAt)) / 60_000);
  return `${line} · ${minutes < 1 ? "just now" : `${minutes} min ago`}`;
}

/** Empty when the busy meter is shown instead. */
export const peopleRowTitle = (meet: MaybeMeet, over = false) =>
  busyOf(meet) ? "" : goingLine(meet?.attendeeCount, over) || (over ? "" : "No one going yet");

export const bumpBusyGoing = (busy: unknown, change: number): unknown =>
  isBusy(busy) ? { ...busy, going: Math.max(0, number(busy.going) + change) } : busy;

/** Null when the viewer can't report at the moment. */
export function busyReportOf(meet: MaybeMeet): BusyReport | null {
  const { open, night, mine } = record(meet?.busyReport);
  if (open !== true || typeof night !== "string") return null;
  return { open, night, mine: number(mine) >= 1 && number(mine) <= 5 ? countOf(mine) : null };
}

export const reportScaleLabel = (value: unknown): string =>
  REPORT_SCALE.find((step) => step.value === value)?.label ?? "";

/** Updates the busy data from the service's response to the viewer's report. */
export function applyBusyReport(busy: unknown, answer: unknown): MeetBusy | null {
  const before = isBusy(busy) ? busy : null;
  if (!isBusy(answer)) return before;
  return { ...(before ?? { going: 0 }), level: answer.level, label: answer.label, reported: answer.reported };
}
