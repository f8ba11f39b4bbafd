import { meetId } from "../backend/world/meets/plan";
import { holdToday } from "../tests/meets";
import { expect, press, test } from "./journey";

test.use({ as: "marit" });

test("a member cancels one night of a meet and joins it again", async ({ page }) => {
  const days = `/meet/days/${meetId("Tuesday Tech Nights")}`;
  const confirm = page.getByTestId("days-confirm");
  await page.goto(`${days}?mode=change`);
  await expect(confirm).toHaveText("No changes");
  await page.getByTestId("days-no-longer-going").click();
  await expect(confirm).toHaveText("Pick a day");
  await page.getByRole("checkbox").nth(1).click();
  const label = await confirm.innerText();
  await confirm.click();
  await expect(page).toHaveURL(/\/meet\/[\w-]+$/);
  await expect(page.getByText(label, { exact: true })).toBeVisible();

  await page.goto(days);
  await expect(page.getByRole("checkbox", { disabled: true })).toHaveCount(3);
  await expect(confirm).toHaveText(label.replace("Not going", "Going"));

  await page.goto(`/meet/${meetId("Tuesday Tech Nights")}`);
  await press(page, "You're going · tap to change");
  await page.getByRole("checkbox", { checked: false }).click();
  await confirm.click();
  // The sheet hands the choice to the meet page, which sends it.
  await expect(page.getByText(label.replace("Not going", "You're going"), { exact: true })).toBeVisible();
});

test("a host checks in, removes, bans and unbans", async ({ page, services }) => {
  await page.goto(`/meet/roster/${holdToday(services.world, "Skidpad School").id}`);
  const guest = (name: string) => page.getByTestId("roster-attendee").filter({ hasText: name });
  await expect(guest("Omar")).toContainText("Signed an older version of the waiver");
  await guest("Omar").getByTestId("roster-check-in").click();
  await expect(guest("Omar").getByTestId("roster-checked-in")).toHaveText(/Checked in/);

  await guest("Dario").getByRole("button", { name: "Remove" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Remove" }).click();
  await expect(guest("Marcus")).toBeVisible();
  await expect(guest("Dario")).toHaveCount(0);

  await press(page, /^Ban Bilal/);
  await page.getByRole("alertdialog").getByRole("button", { name: "Ban" }).click();
  await expect(page.getByText(/^WAITLIST/)).toHaveCount(0);
  const unban = page.getByRole("button", { name: "Unban" });
  await expect(unban).toHaveCount(2);
  await unban.last().click();
  await expect(unban).toHaveCount(1);
});
