import { formOf, issueOf } from "./takeForm.rules";

const form = { ...formOf(), score: 7, text: "ten chars!", hasIssue: true, issueSummary: " Rust " };

test.each([
  [{ hasIssue: false }, null],
  [{ odometer: "85,000" }, { summary: "Rust" }],
  [{ odometer: "-5" }, { summary: "Rust" }],
  [{ odometer: "0" }, { summary: "Rust", atKm: 0 }],
  [
    { odometer: "12.6", unit: "mi" as const },
    { summary: "Rust", atMiles: 13 },
  ],
])("the issue of a form with %j is sent as %j", (change, sent) =>
  expect(issueOf({ ...form, ...change })).toEqual(sent),
);
