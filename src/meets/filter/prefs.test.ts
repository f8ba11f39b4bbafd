import { defaultMeetFilters, type MeetFilterPrefs, normalizeMeetFilters, whenWindow } from "./prefs.rules";

const prefs = (change: Partial<MeetFilterPrefs> = {}) => ({ ...defaultMeetFilters(), ...change });

test.each<[unknown, Partial<MeetFilterPrefs>]>([
  [["junk"], {}],
  [{ radiusKm: "50", sort: "best", extra: 1 }, {}],
  [{ radiusKm: null }, { radiusKm: null }],
  [{ place: { country: " Can\u0000ada ", city: "x".repeat(81) } }, { place: { country: "Canada" } }],
  [{ when: "dates", from: "2026-03-01", to: "2026-03-03" }, {}],
  [{ when: "dates", from: "2027-02-29" }, {}],
  [
    { when: "dates", from: "2026-03-09" },
    { when: "dates", from: "2026-03-09", to: "2026-03-09" },
  ],
])("the stored filter %j becomes the default filter with %j", (stored, change) => {
  expect(normalizeMeetFilters(stored, "2026-03-04")).toEqual(prefs(change));
});

test.each([
  ["2026-03-02", "2026-03-06"],
  ["2026-03-07", "2026-03-07"],
  ["2026-03-08", "2026-03-08"],
])("on %s the weekend runs from %s to Sunday", (today, from) => {
  expect(whenWindow({ when: "weekend" }, today)).toEqual({ from, to: "2026-03-08" });
});
