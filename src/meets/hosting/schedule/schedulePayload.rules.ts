import { cutText } from "@/lib/text";
import type { Audience } from "@/meets/dates/multiDay.rules";
import { PASS_LABELS } from "@/meets/tickets/passes.rules";
import {
  byDate,
  MAX_ADDRESS,
  MAX_TITLE,
  MAX_VENUE,
  parseTime,
  readCount,
  readPrice,
  reminderMinutesOf,
  type ScheduleDay,
  type SchedulePricing,
  type ScheduleSettings,
  type ScheduleStop,
  stopsInOrder,
} from "./schedule.rules";

const cut = (typed: string, most = MAX_TITLE) => cutText(typed.trim(), most);

function placeOf({ placeName, placeAddress, placeCity, placeLat: lat, placeLng: lng }: ScheduleStop) {
  const name = cut(placeName, MAX_VENUE);
  const address = cut(placeAddress, MAX_ADDRESS);
  const city = cut(placeCity, MAX_VENUE);
  const isPoint = lat !== null && lng !== null && Math.abs(lat) <= 90 && Math.abs(lng) <= 180 && !!(lat || lng);
  if (!name && !address && !city && !isPoint) return null;
  return {
    ...(name && { name }),
    ...(address && { address }),
    ...(city && { city }),
    ...(isPoint && { coordinates: { lat, lng } }),
  };
}

function sessionOf(stop: ScheduleStop) {
  const { routeId, meetId, spotId } = stop;
  const routeName = cut(stop.routeName);
  const meetTitle = cut(stop.meetTitle);
  const spotName = cut(stop.spotName);
  const place = placeOf(stop);
  return {
    startTime: parseTime(stop.time) ?? "",
    title: cut(stop.title),
    audience: stop.audience,
    ...(routeId && { routeId, ...(routeName && { routeName }) }),
    ...(meetId && { meetId, ...(meetTitle && { meetTitle }) }),
    ...(spotId && { spotId, ...(spotName && { spotName }) }),
    lobby: stop.lobby && !!routeId,
    ...(place && { place }),
    ...(!stop.notify && { notify: false }),
  };
}

const tierOf = (audience: Audience, price: string, spots: string) => ({
  name: PASS_LABELS[audience],
  price: readPrice(price),
  capacity: readCount(spots),
  scope: "pass",
  audience,
});

/** The schedule must have passed `validateSchedule`. */
export const toSchedulePayload = (
  days: readonly ScheduleDay[],
  settings: ScheduleSettings,
  pricing: SchedulePricing,
) => ({
  days: byDate(days).map((day) => ({
    date: day.date,
    title: cut(day.title) || (days.length === 1 ? "The day" : day.date),
    sessions: stopsInOrder(day).map(sessionOf),
  })),
  audiences: { driver: true, spectator: settings.spectators },
  vehicleAttach: "none",
  pricingModel: "pass",
  spectatorsSeeLiveMap: true,
  sessionReminderMinutes: reminderMinutesOf(settings.reminderMinutes),
  isPaidEvent: pricing.ticketed,
  ...(pricing.ticketed && {
    ticketTiers: [
      tierOf("driver", pricing.driverPrice, pricing.driverSpots),
      ...(settings.spectators ? [tierOf("spectator", pricing.spectatorPrice, pricing.spectatorSpots)] : []),
    ],
  }),
});

/** @public */
export type SchedulePayload = ReturnType<typeof toSchedulePayload>;
