import type { LikeStats } from "@/feed/feed.rules";
import { number, type Raw, record, records, text, withTexts } from "@/lib/read";
import { groupDigits } from "@/lib/text";
import { dedupePhotos } from "@/ui/photos/photos.rules";
import { formatCalendarDate, storedDay } from "@/ui/time/calendar.rules";
import type { EntryKind } from "./journalKinds.rules";

/** An entry of a build's journal. The record is kept as it was sent, because an edit sends unedited fields back. */
export type JourneyEntry = Raw & { id: string };

export type EntryCounts = Record<EntryKind, number>;

export type JourneyPage = {
  updates: JourneyEntry[];
  hasMore: boolean;
  totalCount: number;
  lastKey?: string;
  counts?: EntryCounts;
  /** Whether the owner has arranged the build updates in a custom order. */
  customOrder?: boolean;
};

export const toEntry = (raw: Raw): JourneyEntry | null =>
  raw.id ? { ...raw, id: String(raw.id), ...(raw.author ? { author: withTexts(raw.author) } : {}) } : null;

export const entryImages = ({ images }: Raw) =>
  dedupePhotos(
    records(images)
      .sort((a, b) => number(a.order) - number(b.order))
      .map(({ url }) => text(url))
      .filter(Boolean),
  );

export function updateTypeLabel(updateType: unknown) {
  const type = text(updateType);
  if (!type || type === "GENERAL") return "Update";
  if (type === "WHEELS_TIRES") return "Wheels & Tires";
  return type
    .split("_")
    .map((word) => word.charAt(0) + word.slice(1).toLowerCase())
    .join(" ");
}

/** The like and comment counts in the entry itself. */
export const entryStats = ({ isLiked, likeCount, commentCount }: Raw): Partial<LikeStats> => ({
  likes: number(likeCount),
  comments: number(commentCount),
  ...(typeof isLiked === "boolean" && { liked: isLiked }),
});

/** Formats a date as "Jun 1, 2024". A date without a time is the same day in every time zone. */
export const fullDate = (date: unknown) =>
  formatCalendarDate(storedDay(date), { month: "short", day: "numeric", year: "numeric" }, "en-CA");

/** The label and value of each known detail of a modification. */
export function modDetailRows(modification: unknown) {
  const mod = record(modification);
  const cost = number(mod.cost);
  const mileage = number(mod.mileageAtFitting);
  return [
    { label: "Category", value: text(mod.category) },
    { label: "Fitted by", value: text(mod.vendor) },
    { label: "Cost", value: cost > 0 ? `$${cost.toLocaleString("en-CA", { maximumFractionDigits: 2 })}` : "" },
    { label: "Mileage", value: mileage > 0 ? `${groupDigits(mileage)} km` : "" },
    { label: "Fitted", value: fullDate(mod.installationDate || mod.installDate) },
  ].filter(({ value }) => value);
}
