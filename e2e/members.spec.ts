import { expect, press, test } from "./journey";

test.use({ as: "marit" });

test("a member is followed, blocked and reported from their page", async ({ page }) => {
  await page.goto("/member/dario");
  const followers = page.getByRole("button", { name: /followers? — open the list/ });
  await expect(followers).toBeVisible();
  await press(page, "Follow");
  await expect(page.getByText("Following @dario")).toBeVisible();
  await page.getByRole("button", { name: "Notify me when @dario posts a meet" }).press("Enter");
  await expect(page.getByRole("button", { name: "Meet alerts on for @dario. Turn off", pressed: true })).toBeFocused();
  await page.reload();
  await expect(page.getByRole("button", { name: "Meet alerts on for @dario. Turn off" })).toBeVisible();

  // Presses just beside the small button, as a finger often does.
  await page
    .getByRole("button", { name: "More options" })
    .last()
    .click({ position: { x: 1, y: 16 } });
  await press(page, "Block @dario");
  await press(page, "Block");
  await expect(page.getByText("@dario is blocked")).toBeVisible();
  await page.goto("/blocked");
  await expect(page.getByText("@dario")).toBeVisible();
  await page.goto("/member/dario");
  // The second press of a double one must not close the menu.
  await page.getByRole("button", { name: "More options" }).last().dblclick({ delay: 60 });
  await press(page, "Unblock @dario");
  await press(page, "Unblock");
  await expect(page.getByText("@dario is unblocked")).toBeVisible();

  await press(page, "More options");
  await press(page, "Report @dario");
  await page.getByRole("radio", { name: "Spam" }).press("Space");
  await page.getByLabel("Anything else we should know? (optional)").fill("Sells the same wheels every day");
  await press(page, "SEND REPORT");
  await expect(page.getByText("Reported. Our team will review it.")).toBeVisible();
  await expect(page.getByRole("button", { name: "More options" }).first()).toBeFocused();
});

test("the club that a member represents opens from their page", async ({ page }) => {
  await page.goto("/member/samira");
  await page.getByRole("link", { name: "Club: Night Shift" }).click();
  await expect(page).toHaveURL(/\/club\//);
  await press(page, "Back");
  await expect(page).toHaveURL("/member/samira");
});
