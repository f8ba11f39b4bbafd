import { MEMBER_STATUSES, type MemberStatus } from "@/cruise/lobbies/lobbies.rules";
import { number, numeric, oneOf, type Raw, text, withTexts } from "@/lib/read";

/** Another driver's last position. Badge fields are kept as they were sent. */
export type LiveDriver = Raw & {
  userId: string;
  lat: number;
  lng: number;
  heading: number | null;
  /** In metres per second. */
  speed: number | null;
  etaAt: number | null;
  username: string;
  avatarUrl: string | null;
  vehicleLabel: string | null;
  vehicleImage: string | null;
  level: number | null;
  levelTitle: string | null;
  status: MemberStatus | null;
  /** When this device received the position. */
  at: number;
  stale: boolean;
};

export function readDriver(raw: Raw, now: number): LiveDriver | null {
  if (!text(raw.userId) || !Number.isFinite(raw.lat) || !Number.isFinite(raw.lng)) return null;
  return {
    ...withTexts(raw),
    userId: text(raw.userId),
    lat: number(raw.lat),
    lng: number(raw.lng),
    heading: numeric(raw.heading),
    speed: numeric(raw.speed),
    etaAt: numeric(raw.etaAt),
    username: text(raw.username),
    avatarUrl: text(raw.avatarUrl) || null,
    vehicleLabel: text(raw.vehicleLabel) || null,
    vehicleImage: text(raw.vehicleImage) || null,
    level: numeric(raw.level),
    levelTitle: text(raw.levelTitle) || null,
    status: oneOf(MEMBER_STATUSES, raw.status),
    at: now,
    stale: false,
  };
}

/** A snapshot doesn't say when its positions were reported, so an unchanged position keeps its earlier time. */
export const sinceReported = (driver: LiveDriver, held?: LiveDriver): LiveDriver =>
  held?.lat === driver.lat && held.lng === driver.lng ? { ...driver, at: held.at, stale: held.stale } : driver;

/** 2, 4, 8 and 16 s for the first four attempts, then 30 s. */
export const reconnectDelay = (attempt: number) => Math.min(30_000, 1000 * 2 ** Math.min(5, attempt));

/** Rounds coordinates to about a kilometre, for requests made while the member is concealed. */
export const coarse = (degrees: number) => Math.round(degrees * 100) / 100;
