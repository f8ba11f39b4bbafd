import type { FeedItem } from "@/feed/feed.rules";
import { carName } from "@/garage/carName.rules";
import { list, type Raw, text, urlOf } from "@/lib/read";

// A member's recent activity: their posts, and the cars added to their garage.

export const BUILD_LINK_WINDOW_MS = 24 * 3_600_000;

type Car = Raw & { id: string };

/** A build's id and the time when it was first published. */
export type BuildRef = { id?: unknown; createdAt?: unknown };

export type ActivityEntry = { kind: "post"; at: number; item: FeedItem } | { kind: "garage"; at: number; car: Car };

function timeOf({ createdAt }: Raw) {
  const time = Date.parse(text(createdAt));
  return Number.isNaN(time) ? null : time;
}

export function buildTimes(refs: readonly BuildRef[]) {
  const times = new Map<string, number>();
  for (const ref of refs) {
    const id = text(ref.id);
    const time = timeOf(ref);
    if (id && time !== null) times.set(id, Math.min(time, times.get(id) ?? time));
  }
  return times;
}

/**
 * Whether adding this car counts as activity. It doesn't for cars no longer owned or kept for others, nor for a car
 * whose build appeared before it or within a day after: the build's own entry covers that.
 */
export function isGarageAddEvent(car: Raw, times: ReadonlyMap<string, number>) {
  const time = timeOf(car);
  if (time === null || !isOwnedNow(car) || /^(service|behalf)$/.test(String(car.listingMode ?? ""))) return false;
  const built = times.get(text(car.sharedBuildId));
  return built === undefined || time < built - BUILD_LINK_WINDOW_MS;
}

const isOwnedNow = ({ currentlyOwned }: Raw) => currentlyOwned !== false && currentlyOwned !== "false";

export function garageEvents<C extends Raw>(cars: readonly C[], refs: readonly BuildRef[]) {
  const times = buildTimes(refs);
  return cars.filter((car) => isGarageAddEvent(car, times));
}

export const buildRefsFrom = (builds: readonly BuildRef[], posts: readonly FeedItem[]): BuildRef[] => [
  ...builds.filter(({ id }) => id).map(({ id, createdAt }) => ({ id, createdAt })),
  ...posts
    .filter(({ contentType }) => contentType === "build")
    .map(({ id, buildId, createdAt }) => ({ id: buildId || id, createdAt })),
];

type Options = { postsHitLimit?: boolean };

/** Sorted newest first. When older posts weren't loaded, cars older than the last post are left out too. */
export function mergeActivity(
  posts: readonly FeedItem[],
  cars: readonly Car[],
  refs: readonly BuildRef[],
  { postsHitLimit = false }: Options = {},
): ActivityEntry[] {
  const times = posts.map(timeOf).filter((time) => time !== null);
  const oldest = postsHitLimit && times.length ? Math.min(...times) : Number.NEGATIVE_INFINITY;
  const entries: ActivityEntry[] = [
    ...posts.map((item) => ({ kind: "post" as const, at: timeOf(item) ?? 0, item })),
    ...garageEvents(cars, refs).map((car) => ({ kind: "garage" as const, at: timeOf(car) ?? 0, car })),
  ];
  return entries.filter(({ kind, at }) => kind === "post" || at >= oldest).sort((a, b) => b.at - a.at);
}

export const activityKey = (entry: ActivityEntry) =>
  entry.kind === "post" ? `post-${entry.item.id}` : `car-${entry.car.id}`;

export const carTitle = (car: Raw, nameless = "A car") => carName(car, nameless);

export const carSubtitle = ({ trim, color }: Raw) =>
  [trim, color]
    .map((word) => text(word).trim())
    .filter(Boolean)
    .join(" · ");

/** The cover, else the first photo. */
export function carPhotoUrl({ images }: Raw): string | null {
  const photos: unknown[] = Array.isArray(images) ? images : [];
  const cover = list(photos, (image) => (image.isPrimary ? text(image.url) : "") || null)[0];
  return cover ?? photos.map(urlOf).find(Boolean) ?? null;
}
