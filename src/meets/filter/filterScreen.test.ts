import { filterChanges, pickDay } from "./filterScreen.rules";
import { defaultMeetFilters, type MeetFilterPrefs } from "./prefs.rules";

const prefs = (change: Partial<MeetFilterPrefs> = {}) => ({ ...defaultMeetFilters(), ...change });

test("choosing a later day extends a single day to a range, and any other choice starts again", () => {
  const range = pickDay({ when: "dates", from: "2026-03-04", to: "2026-03-04" }, "2026-03-07");
  expect(range).toMatchObject({ from: "2026-03-04", to: "2026-03-07" });
  expect(pickDay(range, "2026-03-09")).toMatchObject({ from: "2026-03-09", to: "2026-03-09" });
});

test("analytics get the kind of a place, but not its name", () => {
  expect(filterChanges(prefs(), prefs({ radiusKm: null, place: { country: "Canada", region: "Ontario" } }))).toEqual([
    { filter: "radius", value: "anywhere" },
    { filter: "place", value: "region" },
  ]);
});
