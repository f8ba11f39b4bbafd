import type { ActionSignal } from "@/lib/deadline";
import { setAttending, type WaiverAcceptance } from "@/services/meets/attendance";
import { getMe } from "@/services/users/me";
import { type DayPick, type NightsResult, nightsResultOf } from "../dates/nights.rules";
import type { Meet } from "../meet.rules";
import { type Answers, attendanceDateOf, dayPickOutcome } from "./gates.rules";
import { attendeeOf } from "./going.rules";

export type GoingRequest = {
  meet: Meet;
  user: Parameters<typeof attendeeOf>[0];
  waiver: WaiverAcceptance | undefined;
  answers: Answers;
  carId: string | undefined;
  joinWaitlist: boolean;
};

const attendeeFor = async (user: GoingRequest["user"]) => attendeeOf(user, await getMe().catch(() => null));

/** Joins or leaves on one date. Resolves to whether the member is going afterwards. */
export async function sendPlain(request: GoingRequest, joining: boolean, signal: ActionSignal) {
  const { meet, user, waiver, answers, carId, joinWaitlist } = request;
  const attendee = await attendeeFor(user);
  const date = attendanceDateOf(meet, joining);
  const cars = carId ? [carId] : null;
  return setAttending(meet.id, joining, attendee, date, waiver, answers, cars, { joinWaitlist, signal });
}

/** Adds the selected nights, then removes the others. A failed removal doesn't undo the additions. */
export async function sendDayPick(request: GoingRequest, { add, remove }: DayPick, signal: ActionSignal) {
  const { meet, user, waiver, answers, carId, joinWaitlist } = request;
  const attendee = await attendeeFor(user);
  let answered: NightsResult = nightsResultOf({}, true);
  const onNights = (result: NightsResult) => {
    answered = result;
  };

  const options = { nights: add, onNights, joinWaitlist, signal };
  await setAttending(meet.id, true, attendee, null, waiver, answers, carId ? [carId] : null, options);
  const additions = answered;
  const removal =
    remove.length === 0
      ? null
      : await setAttending(meet.id, false, attendee, null, null, null, null, { nights: remove, onNights, signal }).then(
          () => answered,
          () => "failed" as const,
        );
  return {
    ...dayPickOutcome(additions, removal, remove),
    addedAny: additions.added.length > 0,
    /** Whether the member got everything that they selected. */
    gotAll: removal !== "failed" && additions.full.length === 0 && additions.waitlisted.length === 0,
  };
}
