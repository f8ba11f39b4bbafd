import {
  carRequirementForOrder,
  checkCar,
  describeRestriction,
  restrictionErrorMessage,
  ruleKey,
  shortLabel,
  toPayload,
} from "./restrictions.rules";

const mixed = {
  rules: [
    { make: "Chevrolet" },
    { make: "Honda", model: "Civic", yearFrom: 2016, yearTo: 2021 },
    { make: "Toyota", model: "Supra", yearFrom: 2020 },
  ],
};
const only = (make: string, model?: string) => ({ rules: [{ make, model }] });

test.each([
  [mixed, { make: "Honda", model: "Civic", year: "2016 (facelift)" }, undefined],
  [mixed, { make: "Honda", model: "Civic", year: 2015 }, "CAR_INELIGIBLE"],
  [mixed, { make: "Honda", model: "Civic" }, "CAR_YEAR_MISSING"],
  [mixed, { make: { name: "Toyota" }, model: "GR Supra", year: 2021 }, undefined],
  [mixed, { make: "Chevy" }, undefined],
  [mixed, null, "CAR_INELIGIBLE"],
  [only("Toyota", "GR Supra"), { make: "Toyota", model: "Supra", year: 2020 }, undefined],
  [only("Toyota", "GR Supra"), { make: "Toyota", model: "Supra", year: 2019 }, "CAR_INELIGIBLE"],
  [only("Toyota", "GR Supra"), { make: "Toyota", model: "Supra" }, "CAR_INELIGIBLE"],
  [only("Mercedes"), { make: "Mercedes–Benz" }, undefined],
  [only("Škoda"), { make: "skoda" }, undefined],
  [{ rules: [{ make: " " }, "junk"], carsOnly: true }, null, undefined],
])("for the restriction %j, the car %j is refused with %s", (restriction, car, code) => {
  expect(checkCar(restriction, car).code).toBe(code);
});

test.each([
  [mixed, "Any Chevrolet, Honda Civic (2016–2021) or Toyota Supra (2020+) only", "3 cars only"],
  [
    {
      rules: [
        { make: "Mini", model: " Cooper  S", yearTo: 2006 },
        { make: "Saab", yearFrom: 1990, yearTo: 1990 },
      ],
    },
    "Mini Cooper S (up to 2006) or any Saab (1990) only",
    "Cooper S or Saab only",
  ],
  [{ rules: [], carsOnly: true }, "Cars only", "Cars only"],
  [{ rules: "none", carsOnly: "true" }, null, null],
])("the restriction %j has a description and a short label", (restriction, line, label) => {
  expect([describeRestriction(restriction), shortLabel(restriction)]).toEqual([line, label]);
});

test("different names for a make share a key, and an empty restriction is sent as null", () => {
  expect(ruleKey({ make: "Mercedes", model: "C 63 AMG", yearFrom: 2015 })).toBe("mercedes-benz|c-63-amg|2015|");
  expect(toPayload([{ make: " " }])).toBeNull();
  expect(toPayload([], true)).toEqual({ rules: [], carsOnly: true });
});

test.each([
  [
    "a spectator at a cars-only event",
    { rules: [], carsOnly: true },
    [],
    "spectator",
    { required: false, restrictions: [], spectatorsRefused: true },
  ],
  ["a driver", mixed, [null], "driver", { required: true, restrictions: [mixed] }],
  ["a plain ticket", mixed, [], null, { required: false, restrictions: [] }],
  ["a ticket with rules", mixed, [only("Honda")], null, { required: true, restrictions: [only("Honda"), mixed] }],
])("an order requires a car for %s", (_, event, tickets, role, need) => {
  expect(carRequirementForOrder(event, tickets, role)).toEqual({ spectatorsRefused: false, ...need });
});

test.each([
  ["CAR_INELIGIBLE", "Hondas only.", "Hondas only."],
  ["CAR_INELIGIBLE", "", "That car doesn’t meet the rule."],
  ["VEHICLE_UNKNOWN", "Timeout", "Couldn’t check your car just now — try again."],
  ["constructor", null, "Something went wrong — try again."],
])("the refusal %s with %j has a message", (code, said, words) => {
  expect(restrictionErrorMessage(code, said)).toBe(words);
});
