import { checkinPassOn, meetTabsFor, shownTab } from "./tabs.rules";

test("when the selected tab no longer exists, the meet's default tab is shown", () => {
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
])("the meet %j uses check-in passes: %s", (meet, on) => expect(checkinPassOn(meet)).toBe(on));
