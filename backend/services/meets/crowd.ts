// How busy a meet is, and which cars come.
import { BUSY_LEVELS } from "@/meets/busy/busy.rules";
import { pictureUrl } from "../../pictures";
import type { Car, Meet, World } from "../../world/world";
import { zvIndexOf } from "../garage/factory";
import { canSeeCar } from "../rights";
import { personOf } from "../users/people";
import { currentPlaces, goingOn, nightFor, openNights, peopleGoing } from "./guestList";
import { runningSlot } from "./schedule";

const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

/** How many guests were checked in on an earlier night, on average. */
function typicalVerified(meet: Meet) {
  const open = openNights(meet);
  const seen = meet.going.filter(({ night, checkIn }) => night && checkIn && !open.includes(night));
  return Math.round(seen.length / new Set(seen.map(({ night }) => night)).size) || 0;
}

/** The numbers of people from which a meet counts as steady, busy and packed. */
const CROWD_STEPS = [6, 12, 30];

/** Undefined while only the number of people going is known. */
export function busyOf(meet: Meet) {
  const running = runningSlot(meet);
  const typical = typicalVerified(meet);
  if (!running && !typical) return undefined;
  const going = peopleGoing(meet).length;
  const reports = meet.busyReports.filter(({ date }) => date === running?.date);
  // Reports run from 1 to 5, and the lowest two are both "cozy".
  const step = reports.length
    ? Math.max(0, Math.round(mean(reports.map(({ level }) => level))) - 2)
    : CROWD_STEPS.filter((least) => Math.max(going, typical) >= least).length;
  const level = BUSY_LEVELS[step] ?? "cozy";
  const tonight = running ? goingOn(meet, nightFor(meet, running.date)) : [];
  return {
    level,
    label: level.charAt(0).toUpperCase() + level.slice(1),
    going,
    typicalVerified: typical,
    liveHere: tonight.filter(({ checkIn, hereSinceAt }) => checkIn || hereSinceAt).length,
    reported: reports.length
      ? { count: reports.length, lastAt: Math.max(...reports.map(({ createdAt }) => createdAt)) }
      : undefined,
  };
}

const indexOf = (car: Car) => zvIndexOf(car, car.engine?.horsepower, car.mods.length);

/** The cars that come, each once, for its first night. Hidden cars show to their owner only. */
function carsComing(world: World, meet: Meet, viewerId?: string) {
  const coming = new Map<string, { car: Car; night?: string }>();
  for (const { carIds, night } of currentPlaces(meet)) {
    for (const car of carIds.map((carId) => world.cars.find(({ id }) => id === carId))) {
      const known = car && coming.get(car.id);
      if (canSeeCar(car, viewerId) && (!known || (night ?? "") < (known.night ?? "")))
        coming.set(car.id, { car, night });
    }
  }
  return [...coming.values()];
}

export const attendingVehicles = (world: World, meet: Meet, viewerId: string | undefined, url: string) =>
  carsComing(world, meet, viewerId).map(({ car, night }) => {
    const owner = personOf(world, car.ownerId, url);
    return {
      id: car.id,
      owner: { ...owner, name: owner.displayName },
      vehicle: { year: car.year, make: car.make, model: car.model, image: pictureUrl(car.pictures[0], url) },
      zvIndex: indexOf(car),
      attendanceDate: night,
    };
  });

/** How many cars of each class come, the largest class first. */
export function classMixOf(world: World, meet: Meet) {
  const counts = new Map<string, { id: string; short: string; label: string; n: number }>();
  for (const { car } of carsComing(world, meet)) {
    const index = indexOf(car);
    if (!index) continue;
    const { classId: id, classLabel: label } = index;
    counts.set(id, { id, short: label.length > 6 ? label.slice(0, 4) : label, label, n: (counts.get(id)?.n ?? 0) + 1 });
  }
  return counts.size > 0 ? { counts: [...counts.values()].sort((a, b) => b.n - a.n) } : undefined;
}
