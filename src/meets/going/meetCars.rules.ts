import { type Raw, record, records, text } from "@/lib/read";
import { isRecurringMeet, type MaybeMeet, organizerIdOf } from "../meet.rules";

export const MAX_MEET_CARS = 3;
export const LETS_GO = "Let's go";
export const YOURE_GOING = "You're going · tap to cancel";

/** The garage cars that can be brought to a meet or assigned to a ticket. */
export const bringableCars = <Car>(vehicles: readonly Car[] | null | undefined) =>
  (vehicles ?? []).filter((vehicle) => {
    const { id, currentlyOwned, listingMode, status } = record(vehicle);
    const isOwned = currentlyOwned !== false && text(currentlyOwned).toLowerCase() !== "false";
    const isOwn = listingMode !== "service" && listingMode !== "behalf";
    return text(id) !== "" && isOwned && isOwn && text(status).toLowerCase() !== "deleted";
  });

/** A car that is coming to a meet, as it was sent: `owner`, `vehicle`, `zvIndex`, `attendanceDate`. */
export type AttendingCar = Raw & { id: string };

export const attendingCarsOf = (meet: MaybeMeet) =>
  records(meet?.attendingVehicles).filter((car): car is AttendingCar => text(car.id) !== "");

export function carLabel(car: Raw) {
  const { year, make, model } = record(car.vehicle);
  return [typeof year === "number" ? year : text(year), text(make), text(model)].filter(Boolean).join(" ") || "Car";
}

export function carOwner(car: Raw) {
  const { id, name, username, avatar } = record(car.owner);
  return { name: text(name) || text(username) || "Member", avatar: text(avatar) || undefined, id: text(id) };
}

/** For a recurring meet, only the cars for the member's own night. */
export function myMeetCars(meet: MaybeMeet, userId: string | null | undefined) {
  if (!userId) return [];
  const night = isRecurringMeet(meet) && text(meet?.userAttendanceDate);
  return attendingCarsOf(meet).filter(
    ({ owner, attendanceDate }) =>
      record(owner).id === userId && (!night || !attendanceDate || attendanceDate === night),
  );
}

export function toggleCar(ids: readonly string[], id: string) {
  if (ids.includes(id)) return { ids: ids.filter((other) => other !== id), capped: false };
  return ids.length >= MAX_MEET_CARS ? { ids: [...ids], capped: true } : { ids: [...ids, id], capped: false };
}

export function canBringCars(meet: MaybeMeet, userId: string | null | undefined) {
  if (!meet || !userId) return false;
  if (meet.innerCircleEnabled !== true || organizerIdOf(meet) === userId) return true;
  return records(meet.innerCircleMembers).some((member) => member.userId === userId);
}

export const carsSummary = ([first = "", ...others]: readonly string[]) =>
  others.length > 0 ? `${first} + ${others.length} more` : first;

export function bringLabel(count: number) {
  if (count === 0) return "Save";
  return count === 1 ? "Bring this car" : `Bring ${count} cars`;
}

export function savedCarsMessage(count: number) {
  if (count === 0) return "Coming without a car";
  return count === 1 ? "Your car is on the list" : `Your ${count} cars are on the list`;
}

const CAR_ERROR_WORDS = new Map([
  ["VEHICLE_NOT_YOURS", "That car isn’t in your garage any more."],
  ["TOO_MANY_CARS", `You can bring up to ${MAX_MEET_CARS} cars.`],
  ["NOT_ATTENDING", "You need to be going before you add a car."],
  ["INNER_CIRCLE_ONLY", "Cars at this meet are limited to the organiser’s inner circle."],
  ["RATE_LIMITED", "Too many changes — try again in a few minutes."],
]);

export function carErrorMessage(code: string | null | undefined, message?: string | null) {
  const fallback =
    code === "ACCOUNT_SUSPENDED"
      ? "Your account can’t make changes right now."
      : "Could not update your car — try again.";
  return CAR_ERROR_WORDS.get(code ?? "") ?? (message || fallback);
}

export function noCarsCopy({ attending, sellsTickets }: { attending: boolean; sellsTickets: boolean }) {
  if (attending) return "No cars confirmed yet. Add yours above.";
  return sellsTickets ? "No cars confirmed yet." : `No cars confirmed yet. Tap ${LETS_GO} and bring yours.`;
}
