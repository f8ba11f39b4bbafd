import { nightsResultOf } from "../dates/nights.rules";
import { afterGoingAnswer, attendanceDateOf, dayPickOutcome, goingButton } from "./gates.rules";

test.each([
  [{ currentlyPaused: true, isAttending: true }, "Paused by the organiser", null],
  [{ viewerBanned: true }, "You can't join this meet.", null],
  [{ viewerBanned: true, isAttending: true }, "You're going · tap to cancel", "toggle"],
  [{ waitlist: {}, capacity: 2, isFull: true }, "On the waitlist · #? · Leave", "leaveWaitlist"],
  [{ capacity: 2, isFull: true }, "Full · Join waitlist", "joinWaitlist"],
  [{ dayChoice: true, nights: [{ date: "2031-05-01", isFull: true }, { date: "2031-05-08" }] }, "Let's go", "toggle"],
])("the RSVP button of %j", (meet, label, action) => expect(goingButton(meet, true)).toEqual({ label, action }));

test("leaving a weekly meet sends the member's own night, and leaving one of two nights keeps the count", () => {
  const meet = { recurrenceType: "weekly", date: "2031-05-01", userAttendanceDate: "2031-05-08", attendeeCount: 4 };
  expect([attendanceDateOf(meet, true), attendanceDateOf(meet, false)]).toEqual(["2031-05-01", "2031-05-08"]);
  expect(afterGoingAnswer(meet, true, true).attendeeCount).toBe(4);
  expect(afterGoingAnswer(meet, true, false).attendeeCount).toBe(3);
});

test("a failed removal is reported after the nights that were added", () => {
  const additions = nightsResultOf({ added: ["2031-05-01"] }, true);
  expect(dayPickOutcome(additions, "failed", ["2031-05-08"]).words).toBe(
    "You're going Thu May 1, 2031 · couldn't take off Thu May 8, 2031 — try again",
  );
});
