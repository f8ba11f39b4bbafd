import { type FeedItem, type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { type Raw, record, text } from "@/lib/read";
import { encoded } from "@/lib/url";

export const MEET_RECAP_CONTENT_TYPE = "meet_recap";
export const RECAP_MAX_PHOTOS = 10;
export const RECAP_MAX_CAPTION = 1000;
export const RECAP_MAX_TAGS = 10;
export const CAR_HIDDEN_TAG_LINE = "This car is hidden";

/** A member's photos from one night of a meet. */
export type MeetRecapItem = FeedItem & { meet: Raw & { id: string }; photos: unknown[]; night?: string };

export function isMeetRecapItem(item: Raw | null | undefined): item is MeetRecapItem {
  if (item?.contentType !== MEET_RECAP_CONTENT_TYPE || typeof item.id !== "string") return false;
  return typeof record(item.meet).id === "string" && Array.isArray(item.photos) && !!item.author;
}

const shortDay = { weekday: "short", month: "short", day: "numeric", timeZone: "UTC" } as const;

/** Formats "2026-05-30" as "Sat, May 30", with the year when it isn't `thisYear`. */
export function recapNightLabel(night: unknown, thisYear = new Date().getUTCFullYear()) {
  const [, year, month, day] = text(night).match(/^(\d{4})-(\d\d)-(\d\d)$/) ?? [];
  if (!day) return "";
  const noon = new Date(Date.UTC(Number(year), Number(month) - 1, Number(day), 12));
  const isOther = noon.getUTCFullYear() !== thisYear;
  return noon.toLocaleDateString("en-US", { ...shortDay, ...(isOther && { year: "numeric" }) });
}

export function recapAuthorName({ author }: Raw) {
  const { name, displayName, username } = record(author);
  const known = [name, displayName, username].map((value) => text(value).trim()).find(Boolean);
  return known ?? "A member";
}

export const recapHeadline = ({ author, meet }: Raw) =>
  `${text(record(author).name) || "A member"} was at ${text(record(meet).title) || "a meet"}`;

export const recapCardHeadline = (recap: Raw) =>
  recapHeadline({ meet: recap.meet, author: { name: recapAuthorName(recap) } });

export const photosLeft = (recap: { photos?: unknown } | null | undefined) =>
  Math.max(0, RECAP_MAX_PHOTOS - (Array.isArray(recap?.photos) ? recap.photos.length : 0));

export const myRecapFor = (recaps: readonly MeetRecapItem[], night: string) =>
  recaps.find((recap) => recap.isMine === true && recap.night === night) ?? null;

export const recapHref = ({ id }: { id: string }) => `/meets/recaps/${encoded(id)}`;

export function recapReportTarget(recap: MeetRecapItem): ReportTarget {
  const { id, meet, night, caption, images, createdAt } = recap;
  const { id: authorId, name: authorName } = record(recap.author);
  return {
    contentType: MEET_RECAP_CONTENT_TYPE,
    contentId: id,
    contentOwnerId: text(authorId),
    contentOwnerName: text(authorName),
    snippet: snippetOf(text(caption) || recapHeadline(recap)),
    contextUrl: recapHref(recap),
    snapshot: {
      id,
      meetId: meet.id,
      meetTitle: meet.title,
      night,
      authorId,
      authorName,
      caption,
      photos: images,
      createdAt,
    },
  };
}
