import { expect, press, test } from "./journey";

test.use({ as: "marit" });

test("meets are filtered by radius, place and date, and the filter survives a restart", async ({ page }) => {
  await page.goto("/meets");
  await expect(page.getByRole("link", { name: /Open the meet/ }).first()).toBeVisible();
  await press(page, "Filters");
  await expect(page.getByText("Within 100 km", { exact: true })).toBeVisible();
  const slider = page.getByRole("slider", { name: "Distance" });
  await slider.click({ position: { x: 5, y: 22 } });
  await expect(page.getByText(/within 5 km of /)).toBeVisible();
  await slider.press("ArrowRight");
  await expect(page.getByText("Within 10 km", { exact: true })).toBeVisible();

  await page.getByText("Around me").click();
  await page.getByText("Canada", { exact: true }).click();
  await page.getByText("Ontario", { exact: true }).click();
  await page.getByText("All of Ontario").click();
  await press(page, "Next 7 days");
  const saved = page.waitForResponse(
    (response) => response.url().endsWith("/meet-filters") && response.request().method() === "PUT",
  );
  await press(page, /^SHOW \d+ MEETS?$/);
  await saved;

  await page.goto("/meets");
  await expect(page.getByRole("button", { name: "Filters, 3 set" })).toBeVisible();
  await press(page, "Remove Ontario, Canada");
  await expect(page.getByRole("button", { name: "Filters, 2 set" })).toBeVisible();
  await page.getByLabel("Search meets, venues, cities").fill("no such meet");
  await expect(page.getByText("Nothing matches those filters.")).toBeVisible();
});

test("the weekend lists nearby meets, and a past meet shows its nights", async ({ page }) => {
  await page.goto("/weekend");
  await expect(page.getByText(/^\d+ meets? within \d+ km of Toronto/)).toBeVisible();

  await page.goto("/meets?tab=attended");
  await page
    .getByRole("button", { name: /, went \d+ times?$/ })
    .first()
    .click();
  await expect(page.getByText(/^THE NIGHTS? YOU WENT$/)).toBeVisible();
});
