import { prefOn } from "./notificationPrefs.rules";

test("a preference row inherits only while it has no value of its own", () => {
  const row = { key: "tips", inherits: "system" };
  expect([{}, { system: false }, { system: false, tips: null }].map((prefs) => prefOn(prefs, row))).toEqual([
    true,
    false,
    true,
  ]);
});
