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
