import type { Page } from "@playwright/test";
import { putFinger } from "./finger";
import { expect, test } from "./journey";

async function signIn(page: Page, name: string) {
  await page.goto(`/login?email=${name}@example.org`);
  await page.getByLabel("Password", { exact: true }).fill("demo");
  await page.getByRole("button", { name: "SIGN IN", exact: true }).click();
  await expect(page.getByLabel("Password", { exact: true })).toBeHidden();
}

test("a member gets a new photo, a new name, and friends in the bio", async ({ page }) => {
  await signIn(page, "marit");
  await page.goto("/edit-profile");
  const chosen = page.waitForEvent("filechooser");
  await page.getByRole("button", { name: "CHANGE PHOTO" }).click();
  await (await chosen).setFiles("backend/pictures/meet-dusk.jpg");
  await page.getByText("USE THIS FRAMING").click();

  const bio = page.getByLabel("Bio", { exact: true });
  await bio.fill("");
  await bio.pressSequentially("Built with @sam");
  await page.getByRole("button", { name: "Mention Samira Haddad" }).click();
  await page.keyboard.type("and friends");
  await expect(bio).toHaveValue("Built with @samira and friends");

  const username = page.getByLabel("Username", { exact: true });
  await username.fill("samira");
  await expect(page.getByText("Username is already taken")).toBeVisible();
  await username.fill("marit.builds");
  await expect(page.getByText("Username is available")).toBeVisible();
  await page.getByRole("button", { name: "SAVE CHANGES" }).click();
  await expect(page.getByText("Profile updated")).toBeVisible();

  await page.goto("/edit-profile");
  await expect(username).toHaveValue("marit.builds");
  await expect(page.getByText("1/5 mentions")).toBeVisible();
});

test("pulling to refresh without a connection leaves the garage as it was", async ({ page }) => {
  await signIn(page, "marit");
  await page.goto("/profile");
  await page.getByRole("tab", { name: "GARAGE" }).click();
  const car = page.getByRole("link", { name: "1967 BMW 1602" });
  await expect(car).toBeVisible();

  await page.route("**/vehicles/user?*", (route) => route.abort());
  const finger = await putFinger(page, { x: 200, y: 150 });
  await finger.moveTo({ x: 200, y: 450 });
  await finger.lift();
  await expect(page.getByText("Cars didn't load — pull down to try again.")).toBeVisible();
  await expect(car).toBeVisible();
  await expect(page.locator("[role=progressbar]").last()).not.toBeInViewport();
});
