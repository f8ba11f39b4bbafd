import { expect, press, test } from "./journey";

test.use({ as: "marit" });

test("an owner posts a take, finds it on the car's page and deletes it", async ({ page }) => {
  await page.goto("/cars");
  await page.getByLabel("Search by make or model").fill("datsun");
  await expect(page.getByText("No car with a take matches")).toBeVisible();
  await press(page, /^post a take$/i);
  await page.getByLabel("Search makes").fill("datsun");
  await page.getByText("Datsun", { exact: true }).click();
  await page.getByText("510", { exact: true }).click();
  await press(page, "1972");

  await page.getByRole("radio", { name: "9, Loved" }).click();
  await page.getByRole("radio", { name: /^I own/ }).click();
  await page.getByPlaceholder(/^What it's like/).fill("A shoebox that goes round corners.");
  await press(page, "POST TAKE");
  await expect(page.getByText("Verified — your 1972 is in your garage, so this counts double.")).toBeVisible();
  await expect(page.getByText("1972 · 1 take · 1 verified owner")).toBeVisible();
  await expect(page.getByText("A shoebox that goes round corners.")).toBeVisible();

  await press(page, "More options");
  await press(page, "Delete take");
  await press(page, "Delete");
  await expect(page.getByText("No takes on this car yet")).toBeVisible();
});
