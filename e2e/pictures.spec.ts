import { expect, test } from "./journey";

test.use({ as: "kwame" });

test("a connection that drops costs neither the photo nor the text, and the city is found", async ({ page }) => {
  await page.goto("/edit-profile");
  const bio = page.getByLabel("Bio", { exact: true });
  await bio.fill("On the road until autumn");
  const city = page.getByLabel("Search your city");
  await city.fill("Halif");
  await page.getByRole("button", { name: /^Halifax/ }).click();
  await expect(city).toHaveValue(/^Halifax/);

  const choose = async () => {
    const chosen = page.waitForEvent("filechooser");
    await page.getByRole("button", { name: "ADD BANNER" }).click();
    await (await chosen).setFiles("backend/pictures/meet-dusk.jpg");
  };
  await page.route("**/upload-image", (route) => route.abort(), { times: 1 });
  await choose();
  await expect(page.getByText(/try again/)).toBeVisible();
  await choose();
  await page.getByText("USE THIS FRAMING").click();
  await expect(bio).toHaveValue("On the road until autumn");
  await page.getByRole("button", { name: "SAVE CHANGES" }).click();
  await expect(page.getByText("Profile updated")).toBeVisible();

  await page.goto("/edit-profile");
  await expect(city).toHaveValue(/^Halifax/);
  await expect(page.getByRole("button", { name: "ADJUST BANNER" })).toBeVisible();
});
