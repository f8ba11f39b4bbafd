import { type Raw, record, text, texts, trimmed, urlOf } from "@/lib/read";
import { dotted } from "@/lib/text";
import { isWebUrl } from "@/lib/trustedUrl";
import { shortDay, WEEKDAY_WORDS, WEEKDAYS } from "@/ui/time/days.rules";
import { isWeeklyMeet, type MaybeMeet } from "../meet.rules";

// The feed item that announces a new meet.

export const HOST_MEET_KIND = "host_meet";
export const HOST_MEET_HEADLINE = "posted a meet";

type Item = Raw | null | undefined;

export const isHostMeetKind = (item: Item) => item?.contentType === HOST_MEET_KIND || item?.type === HOST_MEET_KIND;
export const isHostMeetItem = (item: Item) => isHostMeetKind(item) && text(record(item?.meet).id) !== "";

export function hostMeetHostName(item: Raw) {
  const { displayName, name, username } = record(item.author);
  const handle = text(username) && `@${text(username)}`;
  return (text(displayName) || text(name) || handle || "Someone you follow").trim();
}

/** The main picture of a meet in the feed. */
export function hostMeetFlyer({ meet, images }: Raw) {
  const others = Array.isArray(images) ? images.map(urlOf) : [];
  return trimmed(record(meet).image) || others.find(isWebUrl) || null;
}

const MONDAY_FIRST = [1, 2, 3, 4, 5, 6, 0] as const;

/** "Every Mon, Wed", or "Sat Jun 7". */
export function hostMeetWhen(meet: MaybeMeet) {
  if (!isWeeklyMeet(meet)) return shortDay(meet?.date);
  const named = texts(meet?.weeklyDays).map((day) => day.toLowerCase());
  const days = MONDAY_FIRST.filter((day) => named.includes(WEEKDAYS[day])).map((day) => WEEKDAY_WORDS[day]);
  return days.length > 0 ? `Every ${days.join(", ")}` : "";
}

/** @public */
export const hostMeetLine = (meet: MaybeMeet) => dotted(hostMeetWhen(meet), trimmed(meet?.city));
