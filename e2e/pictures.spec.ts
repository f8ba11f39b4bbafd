import { putFinger } from "./finger";
import { expect, test } from "./journey";

test.use({ as: "kwame" });

test("a member changes bio, city and banner, and a failed upload keeps what they typed", async ({ page }) => {
  await page.goto("/edit-profile");
  const bio = page.getByLabel("Bio", { exact: true });
  await bio.fill("On the road until autumn");
  const city = page.getByLabel("Search your city");
  await city.fill("Halif");
  await page.getByRole("button", { name: /^Halifax/ }).click();
  await expect(city).toHaveValue(/^Halifax/);

  await page.route("**/upload-image", (route) => route.abort(), { times: 1 });
  const addBanner = async () => {
    const chosen = page.waitForEvent("filechooser");
    await page.getByRole("button", { name: "ADD BANNER" }).click();
    await (await chosen).setFiles("backend/pictures/meet-dusk.jpg");
  };
  await addBanner();
  await expect(page.getByText("Upload failed — try again")).toBeVisible();
  await addBanner();

  const frame = page.getByTestId("frame");
  await expect(frame).toBeInViewport({ ratio: 1 });
  await expect(frame.getByRole("progressbar")).toBeHidden();
  await frame.click({ trial: true }); // waits until the editor stops moving
  const { x = 0, y = 0 } = (await frame.boundingBox()) ?? {};
  await page.getByRole("button", { name: "Zoom in" }).click();
  const finger = await putFinger(page, { x: x + 150, y: y + 50 });
  await finger.moveTo({ x: x + 100, y: y + 50 });
  await finger.lift();
  await page.getByText("USE THIS FRAMING").click();
  await expect(bio).toHaveValue("On the road until autumn");
  await page.getByRole("button", { name: "SAVE CHANGES" }).click();
  await expect(page.getByText("Profile updated")).toBeVisible();

  await page.goto("/edit-profile");
  await expect(city).toHaveValue(/^Halifax/);
  await expect(page.getByRole("button", { name: "ADJUST BANNER" })).toBeVisible();
  const { data } = await (await page.request.get("/services/users/username/kwame")).json();
  expect(data.user.preferences).toMatchObject({ coverZoom: 1.25 });
  expect(data.user.preferences.coverPosition.x).toBeGreaterThan(60); // the picture followed the finger to the left
});
