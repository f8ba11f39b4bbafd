import { type Raw, text } from "@/lib/read";
import { firstPhotoOf } from "@/ui/photos/photos.rules";
import { formatCalendarDate } from "@/ui/time/calendar.rules";

/** As the service sent it: anything but the id may be missing. */
export type SavedMeet = Raw & { id: string };

export const splitSaved = <T extends Raw>(meets: readonly T[]) => ({
  upcoming: meets.filter(({ isPast }) => isPast !== true),
  past: meets.filter(({ isPast }) => isPast === true),
});

const DAY = { weekday: "short", month: "short", day: "numeric" } as const;

/** "Weekly · Sat, May 30 · Oslo", with the year when it isn't this one. */
export function savedMeetLine({ recurrenceType, date, city }: Raw, now = Date.now()) {
  const [day] = text(date).match(/^\d{4}-\d\d-\d\d/) ?? [];
  const parts = [
    recurrenceType === "weekly" && "Weekly",
    day && formatCalendarDate(day, DAY, "en-US", now),
    text(city).trim(),
  ];
  return parts.filter(Boolean).join(" · ");
}

export const meetImage = firstPhotoOf;
