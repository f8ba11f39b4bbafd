import { completenessLine, completenessTone, vehicleCompleteness } from "./completeness.rules";
import { correctionDraft, factoryRows, mergeFactory, specKeyOf, toFactorySpecs, trimHint } from "./factorySpecs.rules";

const source = { title: "Brochure", url: "https://a.example" };
const spec = {
  trim: "Club",
  confidence: "high",
  source,
  horsepower: 300,
  torque: 184,
  displacement: "2.0",
  fuelType: "petrol",
  transmission: "Automatic",
  drivetrain: "rwd",
};
const specs = toFactorySpecs({ modelSlug: "mazda-mx-5", year: 2019, spec });

test.each([
  ["horsepower", { engineSpecs: { horsepower: "300" } }, ["300 hp", null, undefined]],
  [
    "horsepower",
    { engineSpecs: { horsepower: 300 }, specifications: { engine: { horsepower: 320 } } },
    ["320 hp", "MODIFIED", "factory 300 hp"],
  ],
  ["torque", { specifications: { torque: "" } }, ["184 lb-ft", "FACTORY", undefined]],
  ["displacement", { engineSpecs: { displacement: "Turbo 2.0 l" } }, ["Turbo 2.0 l", null, undefined]],
  ["displacement", { engineSpecs: { displacement: "1998 cc" } }, ["1998 cc", null, "factory 2.0"]],
  ["transmission", { transmission: "Manual" }, ["Manual", null, "factory Automatic"]],
  ["drivetrain", { drivetrain: "Rear-Wheel Drive (RWD)" }, ["Rear-Wheel Drive (RWD)", null, undefined]],
] as const)("the %s row of %j", (field, car, shown) => {
  const [row] = factoryRows(mergeFactory(car, specs.spec), specs, [field]);
  expect([row?.value, row?.tag, row?.beneath]).toEqual(shown);
});

test("low confidence takes precedence over a model year's default", () => {
  const doubtful = toFactorySpecs({ spec: { ...spec, confidence: "low" }, resolvedBy: "base" });
  expect(factoryRows(mergeFactory({}, doubtful.spec), doubtful, ["torque"])[0]?.tag).toBe("FACTORY · unconfirmed");
});

test("specs are only requested for a car with make, model and year", () => {
  expect(specKeyOf({ make: { name: "Škoda" }, model: "Octavia RS", year: "2019" })).toEqual({
    modelSlug: "skoda-octavia-rs",
    year: 2019,
    trim: "",
  });
  expect(specKeyOf({ make: "Mazda", model: "MX-5", year: null })).toBeNull();
});

test("the trim hint is shown only when adding the trim would provide the horsepower", () => {
  const covering = (...trims: string[]) =>
    toFactorySpecs({ year: 2019, spec: null, coverage: [{ year: 2019, trims }] });
  expect(
    [trimHint(covering("GT"), " "), trimHint(covering("GT"), "GT"), trimHint(covering("any"), "")].map(Boolean),
  ).toEqual([true, false, false]);
});

test("a correction contains the row, the value and its source", () => {
  expect(correctionDraft(specs, "horsepower", 181)).toEqual({
    category: "spec-correction",
    subject: "Factory spec correction: mazda-mx-5 2019 Club · Horsepower",
    description:
      "Row: mazda-mx-5 2019 Club\nField: Horsepower — shown as 181 hp\nSource on file: Brochure (https://a.example) · confidence high\n\nWhat it should be, and where that comes from:\n",
  });
});

test.each([
  [{ images: ["a"], description: "Mine", mileage: 0 }, null, "30% complete · add the colour", "stub"],
  [null, spec, "34% complete · add a photo", "stub"],
  [{ mileage: "0", modifications: [{ name: "" }] }, spec, "42% complete · add a photo", "started"],
  [
    {
      imageCount: 1,
      description: "a",
      color: "a",
      mileage: 1,
      trim: "a",
      tags: ["a"],
      modifications: ["a"],
      vehicleRole: "daily",
    },
    spec,
    "Complete",
    "complete",
  ],
])("the completeness of the car %j is calculated", (car, factory, line, tone) => {
  const completeness = vehicleCompleteness(car, factory);
  expect([completenessLine(completeness), completenessTone(completeness.percent)]).toEqual([line, tone]);
});
