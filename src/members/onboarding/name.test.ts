import { nameChanges, savedName, storedType } from "./name.rules";

const robin = {
  displayName: "Robin",
  onboardingIntent: "looking",
  memberTypeSetting: { preference: "driver", memberType: "spotter" },
};
const same = { name: "Robin", intent: "looking", type: "driver" } as const;

test.each([
  ["nothing new", same, {}],
  ["a name that was emptied", { ...same, name: "  " }, {}],
  ["a new name", { ...same, name: " Robin V. " }, { displayName: "Robin V." }],
  ["an intent taken back", { ...same, intent: null }, { onboardingIntent: null }],
  ["a type taken back", { ...same, type: null }, {}],
  ["another type", { ...same, type: "spotter" } as const, { memberTypePreference: "spotter" }],
])("changes to name, intent and type: %s", (_, answers, changes) => {
  expect(nameChanges(robin, answers)).toEqual(changes);
  const saved = { ...robin, ...savedName(nameChanges(robin, answers)) };
  expect(storedType(saved)).toBe(answers.type ?? "driver");
});
