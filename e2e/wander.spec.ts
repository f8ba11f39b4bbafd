import { expect, test } from "@playwright/test";
import { wander } from "../wander/walk";

test("twenty seconds of random use on a poor connection go well", async ({ browser }) => {
  test.setTimeout(120_000);
  const findings: string[] = [];
  await wander(browser, { seed: 6, minutes: 1 / 3, report: (finding) => findings.push(finding) });
  expect(findings.join("\n")).toBe("");
});
