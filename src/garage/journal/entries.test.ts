import { modDetailRows, updateTypeLabel } from "./entries.rules";

test("update types have readable labels", () => {
  expect(["GENERAL", "WHEELS_TIRES", "TRACK_DAY", null].map(updateTypeLabel)).toEqual([
    "Update",
    "Wheels & Tires",
    "Track Day",
    "Update",
  ]);
});

test("a modification's details leave out zeros, and keep the day of a date without a time", () => {
  expect(modDetailRows({ cost: 1250.5, mileageAtFitting: 0, installDate: "2024-06-01" })).toEqual([
    { label: "Cost", value: "$1,250.5" },
    { label: "Fitted", value: "Jun 1, 2024" },
  ]);
  expect(modDetailRows([{ name: "Legacy", fittedBy: "Me" }])).toEqual([]);
});
