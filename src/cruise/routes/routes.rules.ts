import { kmBetween, type LatLng } from "@/lib/distance";
import { isRecord, list, number, numeric, type Raw, record, text, texts, withTexts } from "@/lib/read";

export type RouteWaypoint = LatLng & { name: string; type: string };
export type RoutePosition = [lng: number, lat: number];
export type ImportFormat = "gpx" | "kml" | "geojson" | "google_maps";

const AVERAGE_KMH = 55;

const isPoint = ({ lat, lng }: { lat?: unknown; lng?: unknown }) => Number.isFinite(lat) && Number.isFinite(lng);

const readWaypoint = (raw: Raw): RouteWaypoint | null =>
  isPoint(raw) ? { lat: number(raw.lat), lng: number(raw.lng), name: text(raw.name), type: text(raw.type) } : null;

const readFields = (raw: Raw) => ({
  routeId: text(raw.routeId),
  /** The creator's member id. */
  userId: text(raw.userId),
  name: text(raw.name),
  description: text(raw.description),
  waypoints: list(raw.waypoints, readWaypoint),
  difficulty: text(raw.difficulty),
  surface: text(raw.surface),
  scenery: texts(raw.scenery),
  bestSeason: texts(raw.bestSeason),
  privacy: text(raw.privacy),
  tested: raw.tested === true,
  views: numeric(raw.views) ?? 0,
  rating: numeric(raw.rating) ?? 0,
  ratingCount: numeric(raw.ratingCount) ?? 0,
  /** In kilometres; 0 when unknown. */
  distance: numeric(raw.distance) ?? 0,
  /** In minutes; 0 when unknown. */
  duration: numeric(raw.duration) ?? 0,
  thumbnailUrl: text(raw.thumbnailUrl) || undefined,
  photos: texts(raw.photos),
  creator: isRecord(raw.creator) ? withTexts(raw.creator) : undefined,
  createdAt: text(raw.createdAt),
  routeData: raw.routeData,
});

export type CruiseRoute = ReturnType<typeof readFields>;

export const readRoute = (raw: Raw): CruiseRoute | null => (text(raw.routeId) ? readFields(raw) : null);

export type RoutePatch = Partial<
  Pick<CruiseRoute, "name" | "description" | "difficulty" | "surface" | "scenery" | "bestSeason" | "privacy" | "tested">
>;

export type RouteDraft = Required<Omit<RoutePatch, "tested">> & {
  userId: string;
  waypoints: RouteWaypoint[];
  /** Null when the stops couldn't be matched to roads. */
  snapped: { coordinates: RoutePosition[]; distanceKm: number; minutes: number } | null;
};

/** `filename` is only used to determine the format. */
export type RouteImportRequest = { data: string; name?: string; filename?: string; format?: ImportFormat };

const isPosition = (value: unknown): value is RoutePosition =>
  Array.isArray(value) && isPoint({ lng: value[0], lat: value[1] });

export function storedLine(route: { routeData?: unknown } | null | undefined) {
  const { coordinates } = record(record(route?.routeData).geometry);
  const line = Array.isArray(coordinates) ? coordinates.filter(isPosition) : [];
  return line.length >= 2 ? line : null;
}

export const legKm = kmBetween;

export const routeDistanceKm = (points: readonly LatLng[]) =>
  Math.round(points.reduce((km, point, index) => km + legKm(points[index - 1] ?? point, point), 0) * 10) / 10;

export const routeMinutes = (points: readonly LatLng[]) =>
  Math.max(1, Math.round((routeDistanceKm(points) / AVERAGE_KMH) * 60));

/** The file's extension takes precedence over its content. */
export function sniffFormat(data: string, filename = ""): ImportFormat {
  const extension = filename.toLowerCase().split(".").at(-1);
  if (extension === "gpx") return "gpx";
  if (extension === "kml" || extension === "kmz") return "kml";
  if (extension === "geojson" || extension === "json") return "geojson";
  const start = data.slice(0, 400).toLowerCase();
  if (start.includes("<gpx")) return "gpx";
  if (start.includes("<kml")) return "kml";
  return start.trimStart().startsWith("{") ? "geojson" : "google_maps";
}

export function mapsUrl({ waypoints }: Pick<CruiseRoute, "waypoints">) {
  const stops = waypoints.filter(isPoint).map(({ lat, lng }) => `${lat},${lng}`);
  return stops.length ? `https://www.google.com/maps/dir/${stops.join("/")}` : null;
}

export const fmtDistance = ({ distance = 0 }: { distance?: number }) =>
  distance > 0 ? `${distance.toFixed(distance < 10 ? 1 : 0)} km` : null;

export function fmtDuration({ duration = 0 }: { duration?: number }) {
  if (!(duration > 0)) return null;
  const minutes = Math.round(duration);
  return minutes >= 60 ? `${Math.floor(minutes / 60)}h ${minutes % 60}m` : `${minutes}m`;
}
