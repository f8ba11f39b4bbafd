import { expect, test } from "@playwright/test";
import { watchWaiting } from "../wander/inPage";
import { wander } from "../wander/walk";

test("twenty seconds of random use on a poor connection cause no error", async ({ browser }) => {
  test.setTimeout(120_000);
  const findings: string[] = [];
  await wander(browser, { seed: 6, minutes: 1 / 3, report: (finding) => findings.push(finding) });
  expect(findings.join("\n")).toBe("");
});

test("a control that stays busy is reported, and one that is only disabled isn't", async ({ page }) => {
  const reports: string[] = [];
  page.on("console", (line) => reports.push(line.text()));
  await page.clock.install();
  await page.setContent(`<button aria-disabled="true">SAVING…</button><button aria-disabled="true">SAVE</button>`);
  await page.evaluate(watchWaiting);
  await page.clock.runFor(9000);
  expect(reports).toEqual([]);
  await page.clock.runFor(9000);
  expect(reports).toEqual([expect.stringMatching(/^Busy for more than 10 s .*SAVING/)]);
});
