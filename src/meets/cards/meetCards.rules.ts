import { type Raw, record, text, urlOf } from "@/lib/read";
import { groupDigits } from "@/lib/text";
import { isWebUrl } from "@/lib/trustedUrl";
import { meetInstant, meetZoneTag } from "@/ui/time/meetTime.rules";
import { fmt12, fmtMeetDate } from "@/ui/time/timeLabels.rules";
import { isLocationTBA } from "../place.rules";

export const HOST_MEET_KIND = "host_meet";

type Item = Raw | null | undefined;

export const isHostMeetKind = (item: Item) => item?.contentType === HOST_MEET_KIND || item?.type === HOST_MEET_KIND;
export const isHostMeetItem = (item: Item) => isHostMeetKind(item) && text(record(item?.meet).id) !== "";

export function hostMeetHostName(item: Raw) {
  const { displayName, name, username } = record(item.author);
  const handle = text(username) && `@${text(username)}`;
  return (text(displayName) || text(name) || handle || "Someone you follow").trim();
}

/** The picture that leads a meet in the feed. */
export function hostMeetFlyer({ meet, images }: Raw) {
  const own = text(record(meet).image).trim();
  const others = Array.isArray(images) ? images.map(urlOf) : [];
  return own || others.find(isWebUrl) || null;
}

const isDistance = (km: unknown): km is number => typeof km === "number" && Number.isFinite(km) && km >= 0;

/** How far a meet is: "300 m", "4.2 km", "1,204 km". */
export function formatKm(km: unknown) {
  if (!isDistance(km)) return null;
  if (km < 1) return `${Math.max(100, Math.round(km * 10) * 100)} m`;
  return km < 10 ? `${(Math.round(km * 10) / 10).toFixed(1)} km` : `${groupDigits(km)} km`;
}

/** "car_show" reads "Car show". */
export function meetCategory({ meetType }: Raw) {
  const words = text(meetType).trim().replaceAll("_", " ");
  return words.charAt(0).toUpperCase() + words.slice(1);
}

const HOUR = 3_600_000;

/** How long until it begins: "in 3d 4h". Null once it has. */
export function countdown(meet: Raw, now = Date.now()) {
  const start = meet.date ? meetInstant(meet, meet.date, text(meet.startTime) || "00:00") : null;
  if (start === null || start < now) return null;
  const hours = Math.floor((start - now) / HOUR);
  if (hours >= 24) return `in ${Math.floor(hours / 24)}d ${hours % 24}h`;
  return hours > 0 ? `in ${hours}h` : "starting soon";
}

const WEEK = ["monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday"];

/** "Every Tue, Thu · 7:00 PM", or its day and time. */
export function meetWhenLine(meet: Raw) {
  if (meet.recurrenceType !== "weekly") return fmtMeetDate(meet);
  const named = Array.isArray(meet.weeklyDays) ? meet.weeklyDays.map((day) => text(day).toLowerCase()) : [];
  const days = WEEK.filter((day) => named.includes(day)).map((day) => day.charAt(0).toUpperCase() + day.slice(1, 3));
  const start = text(meet.startTime);
  const at = start && `${fmt12(start)}${meetZoneTag(meet)}`;
  return [days.length > 0 ? `Every ${days.join(", ")}` : "Weekly", at].filter(Boolean).join(" · ");
}

/** Where it is, as far as is told, and how many are going. */
export function meetPlaceLine(meet: Raw) {
  const venue = isLocationTBA(meet) ? "" : text(meet.venue);
  const city = [text(meet.city), text(meet.state)].filter(Boolean).join(", ");
  return [venue, city, `${Number(meet.attendeeCount) || 0} going`].filter(Boolean).join(" · ");
}
