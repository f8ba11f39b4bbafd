import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Club, ClubMember, World } from "../../world/world";
import { personOf } from "../users/people";
import { type CalendarEntry, calendarOf } from "./calendar";
import { statusOf } from "./roster";

const eventRow = ({ id, title, date, meetId }: CalendarEntry) => ({ eventId: id, title, date, meetId });

/** One member's place in a club: how they joined, their cars and the events that they went to. */
export function showStatus(world: World, club: Club, member: ClubMember, viewerId: string, url: string) {
  const { memberId, role, joinedVia, createdAt, carId, carRemovedAt, pendingCar } = member;

  function shownCar(vehicleId: string | undefined, fields: object) {
    const car = world.cars.find(({ id, hidden }) => id === vehicleId && !hidden);
    if (!car) return [];
    const { year, make, model, trim, pictures } = car;
    return [{ vehicleId, year, make, model, trim, image: pictureUrl(pictures[0], url), ...fields }];
  }

  const application = world.clubApplications.findLast(
    (one) => one.clubId === club.id && one.memberId === memberId && one.status === "approved",
  );
  const joinedWith = application?.car?.id === carId ? undefined : application?.car?.id;
  const calendar = calendarOf(world, club.id, viewerId)
    .filter(({ cancelled }) => !cancelled)
    .reverse();
  const guestOf = ({ guests }: CalendarEntry) => guests.find((guest) => guest.memberId === memberId);
  const attended = calendar
    .filter((entry) => guestOf(entry)?.checkIn)
    .map((entry) => ({ ...eventRow(entry), verified: true }));
  const rsvpd = calendar.filter((entry) => guestOf(entry)?.rsvp).map(eventRow);

  return {
    member: {
      ...personOf(world, memberId, url),
      role,
      joinedVia,
      joinedAt: iso(createdAt),
      status: statusOf(club, memberId),
    },
    cars: [...shownCar(carId, { as: "club_car" }), ...shownCar(joinedWith, { as: "joined_with" })],
    clubCar: {
      needed: carRemovedAt !== undefined,
      removedAt: carRemovedAt ? iso(carRemovedAt) : null,
      pending: (pendingCar && shownCar(pendingCar.carId, { submittedAt: iso(pendingCar.submittedAt) })[0]) ?? null,
    },
    application: application ? { id: application.id } : null,
    events: {
      attendanceAvailable: true,
      attended,
      attendedCount: attended.length,
      verifiedCount: attended.length,
      rsvpd,
      rsvpdCount: rsvpd.length,
      capped: false,
    },
  };
}
