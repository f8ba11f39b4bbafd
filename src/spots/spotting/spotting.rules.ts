import { type FeedItem, nameOf, type Person, type ReportTarget, snippetOf } from "@/feed/feed.rules";
import { carName } from "@/garage/carName.rules";
import { countOf, instant, isRecord, list, type Raw, record, text, withTexts } from "@/lib/read";

/** The value of the home feed's `include` parameter for spottings. */
export const SPOTTINGS_INCLUDE = "spottings";
export const SPOTTING_XP = 10;
export const SPOTTING_MAX_PHOTOS = 6;
export const SPOTTING_CODE_RE = /^[abcdefghjkmnpqrstuvwxyz23456789]{8}$/;

export type Spotting = NonNullable<ReturnType<typeof readSpotting>>;
export type SpottingMeetOption = { id: string; title: string; onDate: boolean; date: string };

export type NewSpotting = {
  photos: string[];
  year: number;
  make: string;
  model: string;
  meetId: string | null;
  caption?: string;
  ownerHandle?: string;
  takenAt: string | null;
  lat: number | null;
  lng: number | null;
};

export function readSpotting(value: unknown) {
  const raw = withTexts(value);
  if (!text(raw.id)) return null;
  const { meet, claimedBy } = raw;
  const stats = record(raw.stats);
  return {
    id: text(raw.id),
    spotter: isRecord(raw.spotter) ? (raw.spotter as Person) : undefined,
    car: record(raw.car),
    photos: list(raw.photos, ({ url }) => (text(url) ? { url: text(url) } : null)),
    meet: isRecord(meet) ? { id: text(meet.id), title: text(meet.title) } : null,
    caption: text(raw.caption),
    ownerHandle: text(raw.ownerHandle),
    claimUrl: text(raw.claimUrl),
    claimed: Boolean(raw.claimed),
    claimedBy: isRecord(claimedBy)
      ? {
          id: text(claimedBy.id),
          username: text(claimedBy.username) || null,
          name: text(claimedBy.displayName) || text(claimedBy.name) || null,
        }
      : null,
    stats: { likes: countOf(stats.likes), comments: countOf(stats.comments) },
    isMine: raw.isMine === true,
    createdAt: instant(raw.createdAt),
    targetUrl: text(raw.targetUrl),
  };
}

export const normalClaimCode = (code: string) => code.trim().toLowerCase();

export const isSpottingClaimCode = (value: unknown): value is string =>
  typeof value === "string" && SPOTTING_CODE_RE.test(normalClaimCode(value));

/** A spotted car, as the feed contains it. */
export type SpottingFeedItem = FeedItem & { car: Raw; images: unknown[] };

export const isSpottingItem = (item: Raw | null | undefined): item is SpottingFeedItem =>
  item?.contentType === "spotting" &&
  typeof item.id === "string" &&
  typeof record(item.car).make === "string" &&
  Array.isArray(item.images) &&
  !!item.author;

export const carLabel = (car: unknown) => carName(record(car));

/** The service's name for the car, else one made from its fields. */
export const spottedCarName = (car: Raw) => text(car.label) || carLabel(car);

export const claimShareText = (carName: string, meetTitle: string | null | undefined, link: string) =>
  `I spotted your ${carName || "car"}${meetTitle ? ` at ${meetTitle}` : ""} 📸 Claim it on Zentrova and it goes straight into your garage: ${link}`;

export function spottingToFeedItem(spotting: Spotting, liked?: boolean): SpottingFeedItem {
  const { id, spotter, car, photos, meet, caption, claimed, claimedBy, stats, createdAt, targetUrl } = spotting;
  return {
    id,
    contentType: "spotting",
    author: spotter,
    car,
    images: photos.map(({ url }) => url),
    meet,
    description: caption,
    claimed,
    claimedBy,
    stats,
    ...(liked !== undefined && { liked }),
    createdAt,
    targetUrl: targetUrl || `/spotting/${id}`,
  };
}

export function spottedLine(car: unknown, place?: string) {
  const what = `Spotted a ${carLabel(car) || "car"}`;
  return place ? `${what} at ${place}` : what;
}

export function spottingReportTarget(item: Raw & { id: string }): ReportTarget {
  const owner = record(item.spotter ?? item.author);
  const said = [carLabel(item.car), text(record(item.meet).title), text(item.caption) || text(item.description)];
  return {
    contentType: "spotting",
    contentId: item.id,
    contentOwnerId: text(owner.id) || undefined,
    contentOwnerName: nameOf(owner),
    snippet: snippetOf(said.filter(Boolean).join(" — ")),
    contextUrl: `/spotting/${item.id}`,
  };
}
