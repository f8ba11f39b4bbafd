import { estimateRows, webStepOf } from "./jobPage.rules";

test.each([
  [{ jobType: "drop_off", status: "estimate_sent", estimate: {} }, undefined],
  [{ jobType: "drop_off", status: "estimate_sent" }, "Review the estimate"],
  [{ jobType: "drop_off", status: "completed" }, undefined],
  [{ status: "completed" }, "Confirm you have the car"],
])("for the job %j, the step on the web site is %j", (job, step) => {
  expect(webStepOf(job)).toBe(step);
});

test("an estimate lists hours and quantities, and shows its tax only once", () => {
  const lineItems = [
    { kind: "labor", description: "Fit", hours: 2.5, subtotalCents: 100 },
    { kind: "part", description: "Hose", quantity: 1, subtotalCents: 0 },
    { kind: "tax", description: "HST", subtotalCents: 13 },
  ];
  const rows = estimateRows({ lineItems, taxCents: 13, totalCents: 123_456 });
  expect(rows.map(({ name, amount }) => `${name} ${amount}`)).toEqual([
    "Fit (2.5h) $1.00",
    "Hose $0.00",
    "Tax $0.13",
    "Total $1234.56",
  ]);
});
