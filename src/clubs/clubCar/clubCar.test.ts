import { clubCarPromptOf } from "./clubCar.rules";

test.each([
  [{ clubCarNeeded: true, pendingClubVehicle: {} }, "pending"],
  [{ clubCarNeeded: true, pendingClubVehicle: "car" }, "needed"],
  [{ clubCarNeeded: "true" }, null],
  [null, null],
])("the club car prompt for %j is shown: %s", (membership, prompt) => {
  expect(clubCarPromptOf(membership)).toBe(prompt);
});
