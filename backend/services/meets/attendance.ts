import { texts } from "@/lib/read";
import { refuse } from "../../answers";
import { type Actions, type MeetRequest, reply } from "./action";
import { joinRefusal, readAdmission, readCars, refuseWith } from "./admission";
import {
  addToWaitlist,
  admit,
  goingOn,
  isFull,
  type Night,
  nightFor,
  openNights,
  placesOf,
  release,
  waitlistPosition,
} from "./guestList";
import { canManage } from "./rights";
import { hasNights } from "./schedule";

const dates = (nights: Night[]) => nights.filter((night) => night !== undefined);

/** The member's attendance after a change. */
function standing({ meet, memberId }: MeetRequest) {
  const places = placesOf(meet, memberId);
  const [waiting] = placesOf(meet, memberId, meet.waitlist);
  return {
    isAttending: places.length > 0,
    nights: dates(places.map(({ night }) => night)),
    waitlisted: waiting !== undefined,
    waitlistPosition: waiting && waitlistPosition(meet, waiting),
  };
}

/** Undefined when the request names no nights. */
const pickedNights = ({ meet, body }: MeetRequest) =>
  hasNights(meet) && Array.isArray(body.nights) ? [...new Set(texts(body.nights))] : undefined;

function join(request: MeetRequest, mayWait: boolean) {
  const { c, world, meet, memberId, body } = request;
  const refused = joinRefusal(world, meet, memberId);
  if (refused) return refuseWith(c, refused);
  const picked = pickedNights(request);
  const asked = picked ?? [nightFor(meet, body.attendanceDate)];
  const offered = openNights(meet);
  if (!asked.every((night) => offered.includes(night)))
    return refuse(c, 400, "NIGHT_NOT_OFFERED", "The meet isn't on that day.");

  const wanted = asked.filter((night) => !goingOn(meet, night).some((one) => one.memberId === memberId));
  if (wanted.length === 0) return reply(c, standing(request));
  if (meet.ticketing && !canManage(meet, memberId))
    return refuse(c, 409, "TICKET_REQUIRED", "This meet needs a ticket.");
  const place = readAdmission(world, meet, memberId, body);
  if ("code" in place) return refuseWith(c, place);

  const full = wanted.filter((night) => isFull(meet, night));
  if (!picked && full.length > 0 && !mayWait) return refuse(c, 409, "MEET_FULL", "This meet is full.");
  const added = wanted.filter((night) => !full.includes(night));
  for (const night of added) admit(meet, { ...place, night });
  for (const night of mayWait ? full : []) addToWaitlist(meet, { ...place, night });
  return reply(c, {
    ...standing(request),
    ...(picked && { added, full: mayWait ? [] : full, waitlisted: mayWait ? full : [] }),
  });
}

/** Gives up upcoming nights only: past attendance stays on the member's record. */
function leave(request: MeetRequest) {
  const { c, world, meet, memberId, body } = request;
  const picked = pickedNights(request);
  const asked = picked ?? (hasNights(meet) && body.attendanceDate ? [nightFor(meet, body.attendanceDate)] : undefined);
  const nights = openNights(meet).filter((night) => !asked || asked.includes(night));
  if (placesOf(meet, memberId).some(({ night, ticketId }) => ticketId && nights.includes(night))) {
    return refuse(c, 409, "HAS_TICKET", "You hold a ticket for this meet.");
  }
  const freed = release(world, meet, (one) => one.memberId === memberId && nights.includes(one.night));
  return reply(c, { ...standing(request), ...(picked && { removed: dates(freed.map(({ night }) => night)) }) });
}

export const attendanceActions: Actions<MeetRequest> = {
  attend: (request) =>
    request.body.isAttending === true ? join(request, request.body.joinWaitlist === true) : leave(request),

  "join-waitlist": (request) => join(request, true),

  "leave-waitlist": (request) => {
    const { c, world, meet, memberId, body } = request;
    const night = body.attendanceDate ? nightFor(meet, body.attendanceDate) : undefined;
    const entries = meet.waitlist.filter((one) => one.memberId === memberId && (!night || one.night === night));
    release(world, meet, (one) => entries.includes(one));
    return reply(c, standing(request));
  },

  "add-vehicles": ({ c, world, meet, memberId, body }) => {
    const night = body.attendanceDate ? nightFor(meet, body.attendanceDate) : undefined;
    const places = placesOf(meet, memberId).filter((one) => !night || one.night === night);
    if (places.length === 0) return refuse(c, 409, "NOT_ATTENDING", "You need to be going before you add a car.");
    const cars = readCars(world, meet, memberId, body.vehicleIds);
    if ("code" in cars) return refuseWith(c, cars);
    for (const place of places) place.carIds = cars.carIds;
    return reply(c, { vehicleCount: cars.carIds.length });
  },
};
