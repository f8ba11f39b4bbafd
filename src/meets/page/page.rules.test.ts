import { routeGrantOf, routeUnlocked, viewerDaysOf } from "@/cruise/routes/routeGrants.rules";
import { meetInstant } from "@/ui/time/meetTime.rules";
import { afterPrivateSend } from "../access/privateInvites.rules";
import { countdown, meetWhenLine } from "../cards/meetCards.rules";
import { daysOf } from "../dates/multiDay.rules";
import { nightsResultOf } from "../dates/nights.rules";
import { afterGoingAnswer, attendanceDateOf, dayPickOutcome, goingButton } from "../going/gates.rules";
import { keepPastOf } from "../hosting/edit/edit.rules";
import { defaultDayId, lobbyLines } from "./days/days.rules";
import { cruiseJoinMode, lobbyNear } from "./directions/cruise.rules";
import { heroDateLabel, hoursLine, whenLine } from "./lines.rules";
import { placeView } from "./place.rules";
import { checkinPassOn, meetTabsFor, shownTab } from "./tabs.rules";

test("a tab that has gone gives way to the meet's default", () => {
  const meet = { rules: [" "], schedule: [{ activity: " " }] };
  expect(meetTabsFor(meet).map(({ key }) => key)).toEqual(["schedule", "cars", "about"]);
  expect(shownTab("photos", meetTabsFor(meet), meet)).toBe("about");
  expect(shownTab("photos", meetTabsFor(meet, { photoCount: 1 }), meet)).toBe("photos");
  expect(shownTab(null, meetTabsFor(meet), { recurrenceType: "weekly" })).toBe("schedule");
});

test.each([
  [{ checkinEnabled: true }, true],
  [{ checkinEnabled: "true" }, false],
  [{ checkinEnabled: true, hostProfileId: "page" }, false],
  [{ checkinEnabled: true, hostProfile: { claimStatus: "claimed" } }, true],
])("passes at %j: %s", (meet, on) => expect(checkinPassOn(meet)).toBe(on));

test.each([
  [{ currentlyPaused: true, isAttending: true }, "Paused by the organiser", null],
  [{ viewerBanned: true }, "You can't join this meet.", null],
  [{ viewerBanned: true, isAttending: true }, "You're going · tap to cancel", "toggle"],
  [{ waitlist: {}, capacity: 2, isFull: true }, "On the waitlist · #? · Leave", "leaveWaitlist"],
  [{ capacity: 2, isFull: true }, "Full · Join waitlist", "joinWaitlist"],
  [{ dayChoice: true, nights: [{ date: "2031-05-01", isFull: true }, { date: "2031-05-08" }] }, "Let's go", "toggle"],
])("the going button at %j", (meet, label, action) => expect(goingButton(meet, true)).toEqual({ label, action }));

test("leaving a weekly meet names the member's night, and leaving one of two nights keeps the count", () => {
  const meet = { recurrenceType: "weekly", date: "2031-05-01", userAttendanceDate: "2031-05-08", attendeeCount: 4 };
  expect([attendanceDateOf(meet, true), attendanceDateOf(meet, false)]).toEqual(["2031-05-01", "2031-05-08"]);
  expect(afterGoingAnswer(meet, true, true).attendeeCount).toBe(4);
  expect(afterGoingAnswer(meet, true, false).attendeeCount).toBe(3);
});

test("a date with hours of its own is shown with them, in every line", () => {
  const dates = [{ date: "2031-01-12", startTime: "18:00" }, { date: "2031-01-19" }];
  const nextNight = { date: "2031-01-12", startTime: "18:00" };
  const meet = { recurrenceType: "dates", date: "2031-01-12", startTime: "19:00", endTime: "21:30", dates, nextNight };
  expect([heroDateLabel(meet), meetWhenLine(meet)]).toEqual([
    expect.stringContaining("6:00 PM"),
    expect.stringContaining("6:00 PM"),
  ]);
  expect(hoursLine(meet)).toBe("6:00 PM");
  expect(hoursLine({ ...meet, nextNight: { date: "2031-01-19" } })).toBe("7:00 PM – 9:30 PM");
  expect(countdown(meet, meetInstant(meet, "2031-01-12", "17:30") ?? 0)).toBe("starting soon");
});

test("tonight's date is still listed where it is tomorrow already", () => {
  const dates = ["2031-01-11", "2031-01-12", "2031-01-19"];
  const meet = { id: "m", recurrenceType: "dates", dates, timezone: "Pacific/Honolulu" };
  jest.useFakeTimers({ now: new Date("2031-01-13T05:00:00Z") });
  expect(whenLine(meet, 4)).toBe("Sun Jan 12 · Sun Jan 19");
  expect(keepPastOf(meet)).toEqual(["2031-01-11"]);
  jest.useRealTimers();
});

test("a failed removal is told after the nights that were added", () => {
  const additions = nightsResultOf({ added: ["2031-05-01"] }, true);
  expect(dayPickOutcome(additions, "failed", ["2031-05-08"]).words).toBe(
    "You're going Thu May 1, 2031 · couldn't take off Thu May 8, 2031 — try again",
  );
});

test("a day's arrival replaces the meet's place, but not while the address is hidden", () => {
  const arrive = { venue: "Pier", city: "Dundas", coordinates: { lat: 3, lng: 4 } };
  const meet = { venue: "Lot", coordinates: { lat: 1, lng: 2 }, locationTBA: true, days: [{ id: "d", arrive }] };
  const [day] = daysOf(meet);
  expect(placeView(meet, day)).toMatchObject({
    venue: "Pier",
    line: "Dundas",
    point: { lat: 3, lng: 4 },
    isTBA: false,
  });
  expect(placeView({ ...meet, locationGate: { hidden: true } }, day).point).toBeNull();
});

test.each([
  ["2031-04-01T12:00Z", "a"],
  ["2031-05-02T02:00Z", "a"], // still the 1st in Toronto
  ["2031-05-02T12:00Z", "b"],
  ["2031-06-01T12:00Z", "b"],
])("at %s the page opens on day %s", (now, id) => {
  const days = [
    { id: "a", date: "2031-05-01" },
    { id: "b", date: "2031-05-02" },
  ];
  expect(defaultDayId(days, {}, Date.parse(now))).toBe(id);
});

test("a lobby that waits to open gives no reason", () => {
  const lobby = { id: "l", memberCount: 1, routeName: "Loop", joined: false, canJoin: false, reason: "Drivers only" };
  expect(lobbyLines({}, { ...lobby, opensAt: 2000 }, 1000)).toEqual({
    line: expect.stringMatching(/^Opens /),
    refusal: null,
  });
  expect(lobbyLines({}, { ...lobby, opensAt: 2000 }, 3000)).toEqual({
    line: "1 member · Loop",
    refusal: "Drivers only",
  });
});

test("a session's grant and lock survive reading the days, and the service's days outrank the page's", () => {
  const routeGrant = `route1.abc.${"x".repeat(32)}`;
  const sessions = [
    { routeId: "r", routeGrant },
    { routeId: "r", routeGrant, routeLocked: true },
    { routeId: "r", routeGrant: `${routeGrant} ` },
  ];
  const read = daysOf({ days: [{ id: "d", sessions }] })[0]?.sessions ?? [];
  expect(read.map(routeGrantOf)).toEqual([routeGrant, null, null]);
  const access = { session: read[0], dayId: "d", heldDay: true };
  expect(routeUnlocked(access)).toBe(true);
  expect(routeUnlocked({ ...access, viewerDays: viewerDaysOf({ viewerDays: { host: "true", dayIds: ["e"] } }) })).toBe(
    false,
  );
});

test("a cruise reuses only a near open lobby, and never lists a private place", () => {
  const lobbies = [
    { joinMode: "password", lat: 43, lng: -79 },
    { joinMode: "open", lat: null, lng: null },
    { joinMode: "open", lat: 43.019, lng: -79 },
    { joinMode: "open", lat: 43.017, lng: -79 },
  ] as const;
  expect(lobbyNear([...lobbies], { lat: 43, lng: -79 })).toBe(lobbies[3]);
  const meets = [{}, { visibility: "private" }, { locationGate: { hidden: false, unlockBy: ["rsvp"] } }];
  expect(meets.map(cruiseJoinMode)).toEqual(["open", "invite", "invite"]);
});

test("after a send only those who may still be reached stay picked", () => {
  const results = [
    { userId: "a", ok: true },
    { userId: "b", ok: false, code: "ALREADY_GOING" },
    { userId: "d", ok: false, code: "CANT_INVITE" },
  ];
  expect(afterPrivateSend(["a", "b", "c", "d"], results)).toEqual({
    statuses: { a: "invited", b: "alreadyGoing", c: "retry", d: "cantInvite" },
    pickedIds: ["c"],
    words: "Invited 1 person",
  });
});
