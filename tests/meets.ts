import { todayAt } from "@backend/services/meets/schedule";
import { meetId } from "@backend/world/meets/plan";
import type { World } from "@backend/world/world";
import { addDays, daysBetween } from "@/ui/time/days.rules";

/** Moves one of the demo's meets to today, all day long: the gate opens on no day before. */
export function holdToday(world: World, title: string) {
  const meet = world.meets.find(({ id }) => id === meetId(title));
  if (!meet) throw new Error(`The demo has no ${title}`);
  const today = todayAt(meet);
  const later = daysBetween(meet.date, today);
  Object.assign(meet, { date: today, startTime: "00:00", endTime: "23:59" });
  for (const day of meet.days ?? []) day.date = addDays(day.date, later);
  for (const place of [...meet.going, ...meet.waitlist]) if (place.night) place.night = addDays(place.night, later);
  return meet;
}
