import { oneOf, text, trimmed } from "@/lib/read";
import { dotted } from "@/lib/text";
import { storedDay } from "@/ui/time/calendar.rules";
import { hasDateForm, todayYmd, ymd } from "@/ui/time/days.rules";

export const BUILD_ENTRY_KINDS = ["build", "general", "photos"] as const;
export const BUILD_PAGE_TABS = [...BUILD_ENTRY_KINDS, "specs", "features", "mods"] as const;

export type EntryKind = (typeof BUILD_ENTRY_KINDS)[number];
export type BuildPageTab = (typeof BUILD_PAGE_TABS)[number];

export const BUILD_PAGE_TAB_LABEL: Record<BuildPageTab, string> = {
  build: "Build Updates",
  general: "General Updates",
  photos: "Photos",
  specs: "Specs",
  features: "Features",
  mods: "Mods",
};

export const ENTRY_KIND_LABEL = { build: "Build update", general: "General update", photos: "Photos" };

export const ENTRY_KIND_HINT = {
  build: "Work on the car: parts, tuning, progress",
  general: "Anything else: news, plans, a question",
};

export const MAX_PHOTOS_PER_POST = 10;

export const isKindTab = (tab: BuildPageTab): tab is EntryKind => oneOf(BUILD_ENTRY_KINDS, tab) !== null;

export function tabFromParam(param: unknown): BuildPageTab {
  const name = trimmed(param).toLowerCase();
  return name === "modifications" ? "mods" : (oneOf(BUILD_PAGE_TABS, name) ?? "build");
}

export function normalizeKind(value: unknown): EntryKind {
  const kind = typeof value === "string" ? value.trim().toLowerCase() : "";
  return kind === "general" || kind === "photos" ? kind : "build";
}

const CHIPS = { build: "Build Update", general: "General Update", photos: "Photos" };

export const journeyChipLabel = (kind: unknown) => CHIPS[normalizeKind(kind)];

/** The text beside the member's name in the feed: what they did to which car. */
export function journeyFeedContext(kind: unknown, car: string, update: string) {
  switch (normalizeKind(kind)) {
    case "general":
      return car ? `posted an update on their ${car}` : "posted an update";
    case "photos":
      return car ? `posted photos of their ${car}` : "posted photos";
    default:
      return dotted(car, update);
  }
}

type Dated = { id?: string; displayDate?: unknown; createdAt?: unknown };
type Ordered = Dated & { id: string; kind?: unknown; sortOrder?: unknown };

const timeOf = (date: unknown) => Date.parse(text(date)) || 0;

/** The date that the author gave the entry takes precedence over the time of posting. */
export const effectiveTime = (entry: Dated | null | undefined) =>
  timeOf(entry?.displayDate) || timeOf(entry?.createdAt);

export const entryDateOf = (entry: Dated | null | undefined) =>
  text(storedDay(entry?.displayDate)) || text(entry?.createdAt) || undefined;

/** A stored date in the format of the date field. */
export const dateInputValue = (date: unknown) =>
  timeOf(date) ? new Date(timeOf(date)).toISOString().slice(0, 10) : "";

/** @public */
export const todayInputValue = todayYmd;

export const isCalendarDate = (typed: string) => hasDateForm(typed) && ymd(typed) === typed;

/** The first car was built in 1886. */
export const isValidDateInput = (typed: string) => typed === "" || (isCalendarDate(typed) && typed >= "1886-01-01");

/** One section of a journal, sorted for display. Build updates without a custom position come first. */
export function entriesOfKind<T extends Ordered>(entries: readonly T[], kind: EntryKind) {
  const keyOf = (entry: T) =>
    kind === "build" && Number.isFinite(entry.sortOrder) ? Number(entry.sortOrder) : effectiveTime(entry);
  const byId = (a: T, b: T) => Number(a.id > b.id) - Number(a.id < b.id);
  return entries
    .filter((entry) => normalizeKind(entry.kind) === kind)
    .sort((a, b) => keyOf(b) - keyOf(a) || timeOf(b.createdAt) - timeOf(a.createdAt) || byId(a, b));
}

export function moveItem<T>(items: readonly T[], from: number, to: number) {
  const moved = [...items];
  if (from in items && to in items) moved.splice(to, 0, ...moved.splice(from, 1));
  return moved;
}
