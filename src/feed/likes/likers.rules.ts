import type { BadgeFields } from "@/levels/badges.rules";
import { type Raw, record, text } from "@/lib/read";
import { encoded } from "@/lib/url";
import type { FeedItem, LikerSource, Person } from "../feed.rules";
import { garageLikeTarget, VEHICLE_CONTENT_TYPE } from "./likes.rules";

export const LIKERS_PAGE = 30;

export type LikerRow = BadgeFields &
  Required<Pick<Person, "username" | "avatar" | "verified">> & {
    id: string;
    displayName: string;
    likedAt: string | null;
    viewerFollows: boolean;
    /** True for the viewer's own row. */
    noFollow: boolean;
  };

const OWN_TYPE = ["forum", "shop_post", "meet_recap", "spotting"];

/** The source of an item's likers; null when there is no such list. */
export function likerSourceForFeedItem(
  item: FeedItem | null | undefined,
  garageContentId: (item: FeedItem) => string | null = () => null,
): LikerSource | null {
  if (!item?.id) return null;
  const { id, contentType = "" } = item;
  if (contentType === "feeler") return null;
  if (contentType === "club_post") return { kind: "club_post", postId: id };
  if (contentType === "journey") return { kind: "journey", entryId: id };
  if (contentType === "garage_car") {
    const contentId = garageContentId(item);
    return contentId ? { kind: "interactions", contentType: VEHICLE_CONTENT_TYPE, contentId } : null;
  }
  return { kind: "interactions", contentType: OWN_TYPE.includes(contentType) ? contentType : "build", contentId: id };
}

export const feedItemLikers = (item: FeedItem | null | undefined) =>
  likerSourceForFeedItem(item, (garageItem) => garageLikeTarget(garageItem)?.contentId ?? null);

const BASES = { interactions: "interactions", journey: "builds", club_post: "clubs" } as const;

/** The base URL of the service that stores the likes. */
export const likersBase = ({ kind }: LikerSource) => BASES[kind];

export function likersPath(source: LikerSource, cursor?: string | null, limit = LIKERS_PAGE) {
  const page = new URLSearchParams();
  if (source.kind === "interactions") {
    page.set("contentType", source.contentType);
    page.set("contentId", source.contentId);
  }
  page.set("limit", String(limit));
  if (cursor) page.set("cursor", cursor);
  if (source.kind === "interactions") return `/likers?${page}`;
  if (source.kind === "journey") return `/journey/${encoded(source.entryId)}/likes?${page}`;
  return `/posts/${encoded(source.postId)}/likes?${page}`;
}

const OPTIONAL: [string, (value: unknown) => boolean][] = [
  ["trueLevel", (value) => typeof value === "number"],
  ["levelTitle", (value) => typeof value === "string"],
  ["foundingPlate", Boolean],
  ["badgePicks", Array.isArray],
  ["profileKind", (value) => typeof value === "string"],
];

export function likerRowOf(value: unknown): LikerRow | null {
  const raw: Raw = record(value);
  const id = text(raw.id);
  if (!id) return null;
  const username = text(raw.username) || null;
  return {
    id,
    username,
    displayName: text(raw.displayName).trim() || username || "Member",
    avatar: text(raw.avatar) || null,
    verified: raw.verified === true,
    memberType: raw.memberType ?? null,
    isVerifiedEmployee: raw.isVerifiedEmployee === true,
    supporter: raw.supporter ?? null,
    level: typeof raw.level === "number" ? raw.level : null,
    ...Object.fromEntries(OPTIONAL.filter(([key, holds]) => holds(raw[key])).map(([key]) => [key, raw[key]])),
    likedAt: text(raw.likedAt) || null,
    viewerFollows: raw.viewerFollows === true,
    noFollow: raw.isViewer === true,
  } as LikerRow;
}

/** @public */
export function mergeLikerPages(rows: readonly LikerRow[], page: readonly LikerRow[]) {
  const known = new Set(rows.map(({ id }) => id));
  return [...rows, ...page.filter(({ id }) => !known.has(id) && known.add(id))];
}

export const likersOpenable = (source: LikerSource | null | undefined, count: unknown): source is LikerSource =>
  !!source && typeof count === "number" && count > 0;

export const likersEmptyCopy = (count: unknown) =>
  typeof count === "number" && count > 0
    ? { title: "Nobody to show", body: "The people who liked this keep their profiles private." }
    : { title: "No likes yet", body: "People who like this show up here." };
