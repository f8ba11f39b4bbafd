import { pictureUrl } from "../../pictures";
import type { Meet } from "../../world/world";

/** A meet as cards show it. */
export function meetSummary(meet: Meet, url: string) {
  const { city, region, timezone } = meet.place;
  return {
    id: meet.id,
    title: meet.title,
    image: pictureUrl(meet.pictures[0], url),
    date: meet.date,
    startTime: meet.startTime,
    endTime: meet.endTime,
    recurrenceType: meet.weeklyDays ? "weekly" : undefined,
    weeklyDays: meet.weeklyDays,
    venue: meet.venue,
    city,
    state: region,
    timezone,
    meetType: meet.type,
    attendeeCount: meet.going.length,
    price: meet.price && meet.price / 100,
  };
}

export const showMeet = (meet: Meet, url: string) => ({
  ...meetSummary(meet, url),
  images: meet.pictures.map((picture) => ({ url: pictureUrl(picture, url) })),
  summary: meet.summary,
  description: meet.words,
  status: meet.status,
  hostId: meet.hostId,
  clubId: meet.clubId,
});
