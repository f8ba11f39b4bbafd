import { expect, test } from "./journey";

const greeting = "Your car scene starts here";

test("links of the site and of the app open their screen, and without a link the welcome screen opens", async ({
  page,
}) => {
  await page.goto("/public-meets/saturday-1?invite=abc&utm_source=mail");
  await expect(page).toHaveURL("/meet/saturday-1?invite=abc");
  await page.goto("/forums");
  await expect(page.getByRole("button", { name: "Back" })).toBeVisible();
  await expect(page.getByText(greeting)).toBeHidden();
  // Without a previous page, Back leads to the tabs.
  await page.getByRole("button", { name: "Back" }).click();
  await expect(page.getByRole("tab", { name: "Home" })).toBeVisible();

  await page.goto("/");
  await expect(page.getByText(greeting)).toBeVisible();
  await page.getByText("Browse without an account").click();
  await expect(page.getByText(greeting)).toBeHidden();
  await expect(page.getByRole("tab", { name: "Home", selected: true })).toBeVisible();
});

test("pages that exist only on the site can be opened there", async ({ page }) => {
  await page.goto(`/no/such/${"long".repeat(20)}road`);
  await expect(page.getByText("There is no screen for it")).toBeInViewport({ ratio: 1 });
  await expect(page.getByText("Open on zentrova.example")).toBeVisible();
  await page.getByText("Go to the feed").click();
  await expect(page).toHaveURL("/");
});
