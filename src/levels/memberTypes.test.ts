import {
  choseSpotter,
  garageView,
  memberTypeButtonLabel,
  memberTypeOf,
  memberTypeTooltip,
  parseMemberTypeSetting,
  selectedPreference,
  showMeAsOptions,
  showMeAsSummary,
} from "./memberTypes.rules";

test.each([
  [{ memberType: "Driver" }, null],
  [{ memberType: "pilot", userMemberType: "spotter" }, "spotter"],
  [{ memberType: "driver", kind: "booth" }, null],
  [{ memberType: "driver", accountGone: "former" }, null],
])("the member type of %j is %p", (person, type) => {
  expect(memberTypeOf(person)).toBe(type);
});

test.each([
  ["spotter", 2, true, false, "garage"],
  ["driver", 0, true, false, "garage"],
  ["brand", 0, true, true, "hidden"],
  ["spotter", 0, false, true, "hidden"],
  ["spotter", 0, true, true, "first-car"],
  ["spotter", 0, true, false, "hidden"],
] as const)(
  "on the profile of a %s with %d cars (loaded: %p, own: %p), the garage is: %s",
  (memberType, carCount, carsLoaded, self, view) => {
    expect(garageView({ memberType, carCount, carsLoaded, self })).toBe(view);
  },
);

test("the member type setting is validated, and marks the type that is shown", () => {
  expect([null, "driver", {}, { preference: "Driver" }].map(parseMemberTypeSetting)).toEqual([null, null, null, null]);
  const asked = parseMemberTypeSetting({ preference: "driver", canChooseDriver: "yes", memberType: "spotter" });
  expect(asked).toMatchObject({ chosen: true, canChooseDriver: false, driverPending: true });
  if (!asked) throw new Error("no setting");
  expect([selectedPreference(asked), showMeAsSummary(asked)]).toEqual(["spotter", "Spotter"]);
  expect(showMeAsOptions(asked).map(({ locked }) => locked)).toEqual([true, false]);
  const brand = { ...asked, isBrand: true, canChooseDriver: true };
  expect([selectedPreference(brand), showMeAsSummary(brand)]).toEqual([null, "Brand"]);
  expect(showMeAsOptions(brand).map(({ hint }) => hint)).toEqual([null, null]);
});

test("only members who chose to be Spotters count as such, not everyone without a car", () => {
  expect(choseSpotter({ memberTypePreference: " Spotter " })).toBe(true);
  expect(choseSpotter({ memberTypeSetting: { preference: "spotter" } })).toBe(true);
  expect(choseSpotter({ memberTypeSetting: {}, memberTypePreference: "spotter" })).toBe(false);
});

test("the labels of a member type badge", () => {
  expect(memberTypeTooltip("brand")).toBe("Brand — a brand or business account");
  expect(memberTypeButtonLabel(null)).toBeNull();
});
