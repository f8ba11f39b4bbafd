// What a member needs for a place: the right to join, the waiver, answers, and perhaps a car.
import type { Context } from "hono";
import type { ContentfulStatusCode } from "hono/utils/http-status";
import { type Raw, record, texts, trimmed } from "@/lib/read";
import { cutText } from "@/lib/text";
import { MAX_MEET_CARS } from "@/meets/going/meetCars.rules";
import { MAX_ANSWER_LENGTH } from "@/meets/meet.rules";
import { refuse } from "../../answers";
import { waiverHashOf } from "../../world/meets/plan";
import type { Attendance, Meet, World } from "../../world/world";
import { checkBroughtCar } from "../garage/carRules";
import { isKeptOut, mayBringCars, mayJoin, meetsClubRule } from "./rights";
import { closedReason } from "./schedule";

export type Refusal = { status: ContentfulStatusCode; code: string; error: string };

export const refusal = (status: ContentfulStatusCode, code: string, error: string): Refusal => ({
  status,
  code,
  error,
});
export const refuseWith = (c: Context, { status, code, error }: Refusal) => refuse(c, status, code, error);

export const currentWaiverHash = ({ waiverText }: Meet) =>
  waiverText === undefined ? undefined : waiverHashOf(waiverText);

const CLOSED_WORDS = {
  cancelled: "This meet was cancelled.",
  paused: "This meet is paused.",
  ended: "This meet has already happened.",
};

/** Why this member can't have a place, by going or by ticket. */
export function joinRefusal(world: World, meet: Meet, memberId: string) {
  const closed = closedReason(meet);
  if (isKeptOut(world, meet, memberId)) return refusal(403, "CANT_JOIN", "You can't join this meet.");
  if (!mayJoin(meet, memberId)) return refusal(403, "NOT_INVITED", "This meet is private. Ask the host to let you in.");
  if (closed) return refusal(409, "MEET_NOT_OPEN", CLOSED_WORDS[closed]);
  if (!meetsClubRule(world, meet, memberId))
    return refusal(403, "CLUB_MEMBERS_ONLY", "This meet is for members of the club.");
  return undefined;
}

/** The waiver that the request accepts. Only the current wording counts. */
export function readWaiver(meet: Meet, body: Raw, earlier?: Attendance): Refusal | Pick<Attendance, "waiver"> {
  const hash = currentWaiverHash(meet);
  if (!hash) return {};
  if (earlier?.waiver?.hash === hash) return { waiver: earlier.waiver };
  if (body.waiverAccepted !== true) return refusal(400, "WAIVER_REQUIRED", "Accept the waiver first.");
  if (body.waiverHash !== hash) return refusal(409, "WAIVER_CHANGED", "The waiver has changed. Read it again.");
  return { waiver: { hash, acceptedAt: Date.now() } };
}

/** The answers to the meet's own questions. */
export function readAnswers(meet: Meet, body: Raw, earlier?: Attendance): Refusal | Pick<Attendance, "answers"> {
  const given = { ...earlier?.answers, ...record(body.answers) };
  const answers: Record<string, string> = {};
  for (const { id, label, required, type, options = [] } of meet.questions ?? []) {
    const answer = cutText(trimmed(given[id]), MAX_ANSWER_LENGTH);
    if (answer && (type !== "choice" || options.includes(answer))) answers[id] = answer;
    else if (required) return refusal(400, "ANSWER_REQUIRED", `Answer “${label}” first.`);
  }
  return Object.keys(answers).length > 0 ? { answers } : {};
}

/** The member's own cars that the request names. Each must pass the meet's car rules. */
export function readCars(
  world: World,
  meet: Meet,
  memberId: string,
  ids: unknown,
): Refusal | Pick<Attendance, "carIds"> {
  const carIds = [...new Set(texts(ids))];
  if (carIds.length === 0) {
    return meet.vehicleRestriction?.carsOnly
      ? refusal(400, "CAR_REQUIRED", "This is cars only — pick the car you’re bringing.")
      : { carIds };
  }
  if (carIds.length > MAX_MEET_CARS) return refusal(400, "TOO_MANY_CARS", `You can bring up to ${MAX_MEET_CARS} cars.`);
  if (!mayBringCars(meet, memberId)) return refusal(403, "INNER_CIRCLE_ONLY", "Only the inner circle brings cars.");
  for (const carId of carIds) {
    const checked = checkBroughtCar(world, memberId, carId, meet.vehicleRestriction);
    if (!checked.car) return refusal(400, checked.code, checked.error);
  }
  return { carIds };
}

/** The member's record for any night of the meet. It takes over what they gave for an earlier night. */
export function readAdmission(world: World, meet: Meet, memberId: string, body: Raw): Refusal | Attendance {
  const earlier = [...meet.going, ...meet.waitlist].filter((one) => one.memberId === memberId).at(-1);
  const needsCar = meet.vehicleRestriction?.carsOnly;
  const waiver = readWaiver(meet, body, earlier);
  if ("code" in waiver) return waiver;
  const answers = readAnswers(meet, body, earlier);
  if ("code" in answers) return answers;
  const cars = readCars(world, meet, memberId, body.vehicleIds ?? (needsCar ? earlier?.carIds : []));
  return "code" in cars ? cars : { memberId, ...waiver, ...answers, ...cars, createdAt: Date.now() };
}
