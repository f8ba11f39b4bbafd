import type { Locator, Page } from "@playwright/test";
import { expect, test } from "./journey";

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });

/** Presses Tab until the target has the focus, then `key`. Fails when the focus goes to something invisible. */
async function reach(target: Locator, key = "Enter") {
  const page = target.page();
  await expect(target).toBeVisible();
  for (let stops = 0; stops < 30 && !(await target.evaluate((one) => one.matches(":focus"))); stops++) {
    await page.keyboard.press("Tab");
    expect(await page.locator("[aria-hidden=true] :focus").count()).toBe(0);
  }
  await expect(target).toBeFocused();
  await page.keyboard.press(key);
}

test("a new member signs in and completes onboarding by keyboard", async ({ page }) => {
  await page.goto("/");
  await reach(button(page, "I already have an account"));
  await reach(page.getByLabel("Email or username"), "End");
  await page.keyboard.type("wren\ndem\n");
  await expect(page.getByRole("alert")).toHaveText("Wrong email/username or password.");
  await page.keyboard.type("o\n");

  await reach(page.getByRole("switch", { name: "Hide my city on my profile" }), "Space");
  await expect(page.getByRole("switch")).toBeChecked();
  await reach(button(page, "Hamilton, ON"));
  await reach(button(page, "CONTINUE"));
  await expect(page.getByRole("heading", { name: "Around Hamilton" })).toBeFocused();
  await button(page, "CONTINUE").press("Enter");
  await reach(page.getByRole("radio", { name: /^Spotter/ }), "Space");
  await expect(page.getByRole("radio", { name: /^Spotter/ })).toBeChecked();
  await reach(page.getByLabel("Display name"));
  await reach(page.getByLabel("Username", { exact: true }));
  await expect(page.getByText("STEP 5 OF 7")).toBeVisible();
});

test("a guest opens tabs and the drawer by keyboard, and Back returns the focus", async ({ page }) => {
  await page.goto("/");
  await reach(button(page, "Browse without an account"));
  await page.getByRole("tab", { name: "Market" }).press("Space");
  await expect(page).toHaveURL("/market");
  await reach(button(page, "Menu"));
  await expect(button(page, "Close the menu")).toBeFocused();
  await reach(page.getByRole("link", { name: "Find A Shop" }));
  await expect(page.getByRole("heading", { name: "Find A Shop" })).toBeFocused();
  await reach(button(page, "Back"));
  await expect(button(page, "Menu")).toBeFocused();
});

test("a dialog gets the focus, and Escape returns it to the form", async ({ page }) => {
  await page.goto("/login?email=dale@example.org");
  await reach(page.getByLabel("Password"), "End");
  await page.keyboard.type("demo\n");
  await expect(page.getByRole("alertdialog", { name: "Account suspended" })).toBeFocused();
  await expect(page.getByRole("dialog")).toBeVisible(); // it handles keys once it has faded in
  await page.keyboard.press("Escape");
  await expect(page.getByLabel("Password")).toBeFocused();
});
