import type { Page } from "@playwright/test";
import { clubId, idOf } from "../backend/world/ids";
import { expect, press, test, type } from "./journey";

const NIGHT_SHIFT = clubId("night-shift");

const shows = (page: Page, words: string | RegExp) =>
  expect(page.getByText(words).filter({ visible: true }).first()).toBeVisible();

async function pickPhoto(page: Page, button: string) {
  const chooser = page.waitForEvent("filechooser");
  await press(page, button);
  await (await chooser).setFiles("backend/pictures/part-exhaust.jpg");
}

test.describe("an admin", () => {
  test.use({ as: "marit" });

  test("gives the club a banner and a role, then hands the role out and adds a partner", async ({ page }) => {
    await page.goto(`/club-settings?id=${NIGHT_SHIFT}`);
    await pickPhoto(page, "Change the banner");
    await press(page, "USE THIS FRAMING");
    await shows(page, "Banner updated");
    await press(page, "Add a role");
    await type(page, "Role 4 name", "Admin");
    await press(page, "SAVE ROLES");
    await shows(page, "Fix the highlighted role names first.");
    await type(page, "Role 4 name", "Tea maker");
    await press(page, "SAVE ROLES");
    await shows(page, "Roles saved");

    await page.goto(`/club/${NIGHT_SHIFT}/members`);
    await press(page, "ADD");
    await type(page, "Search shops, brands and pages", "halden");
    await press(page, /^Add Halden/);
    await shows(page, /added to brands & businesses/);
    await type(page, "Search members", "@rosa");
    await press(page, /^Member roles for Rosa/);
    await page.getByRole("checkbox", { name: "Tea maker" }).click();
    await press(page, "SAVE ROLES");
    await expect(page.getByRole("link", { name: /^Rosa.*member actions/ })).toContainText("Tea maker");
  });

  test("invites somebody and withdraws the invite", async ({ page }) => {
    await page.goto(`/club-invites/${NIGHT_SHIFT}`);
    await press(page, "INVITE MEMBERS");
    await type(page, "Search people", "samira");
    await expect(page.getByRole("checkbox", { name: /Samira/ })).toBeDisabled();
    await type(page, "Search people", "callum");
    await page.getByRole("checkbox", { name: /Callum/ }).click();
    await press(page, "Invite (1)");
    await shows(page, "Invite sent");
    await press(page, "Done");
    await press(page, /^Withdraw the invite to Callum/);
    await shows(page, /^Invite to Callum.* withdrawn/);
  });

  test("joins an event, checks in, buys a ticket for another event and cancels", async ({ page }) => {
    await page.goto(`/club/${NIGHT_SHIFT}/events`);
    const today = page.getByTestId("club-event").filter({ hasText: "Noodle Run" });
    await today.getByRole("button", { name: "RSVP" }).click();
    await shows(page, "You're on the list for Noodle Run");
    await today.getByRole("button", { name: "CHECK MEMBERS IN" }).click();
    await press(page, /^Check in Marit/);
    await shows(page, /4 of 9 checked in/);
    await page.goBack();

    const opened = page.waitForEvent("popup");
    await press(page, "Buy a ticket, $45.00");
    const payment = await opened;
    await type(payment, "Card number", "4242 4242 4242 4242");
    await press(payment, /^Pay/);
    await shows(payment, "Payment complete");
    await payment.close();
    await press(page, "You have a ticket. Tap to step back.");
    await press(page, "Step back");
    await expect(page.getByRole("button", { name: "Buy a ticket, $45.00" })).toBeVisible();
  });

  test("removes another member's listing, with a reason", async ({ page }) => {
    await page.goto(`/club/${NIGHT_SHIFT}/parts`);
    await press(page, /^Turbo, needs a rebuild/);
    await press(page, "REMOVE LISTING (CLUB LEADER)");
    await type(page, "Reason", "Sold elsewhere");
    const sent = page.waitForRequest((request) => request.method() === "DELETE");
    await press(page, "Remove");
    expect((await sent).postDataJSON()).toEqual({ reason: "Sold elsewhere" });
    await shows(page, "Listing removed");
    await expect(page.getByRole("button", { name: /^Turbo, needs a rebuild/ })).toHaveCount(0);
  });

  test("submits another car to a club that reviews it", async ({ page }) => {
    await page.goto(`/club/${clubId("switchback")}`);
    await press(page, "SUBMIT A CAR");
    await press(page, /Honda S2000/);
    await shows(page, "Your car is waiting for the club admins to approve it.");
  });
});

test.describe("a member", () => {
  test.use({ as: "dario" });

  test("sells a part to the club", async ({ page }) => {
    await page.goto(`/club/${NIGHT_SHIFT}/parts`);
    await press(page, "Sell a part");
    await pickPhoto(page, "Add photos");
    await shows(page, "PHOTOS (1/8)");
    await type(page, "WHAT IS IT?", "Rear muffler");
    await press(page, "List it");
    await shows(page, "Set a price.");
    await type(page, "PRICE (CAD)", "120,50");
    await press(page, "List it");
    await press(page, /^Rear muffler, \$120\.50/);
    await press(page, "MARK SOLD");
    await shows(page, "LIST AGAIN");
  });

  test("posts recap photos, which count as a check-in unless they are late", async ({ page }) => {
    for (const [title, outcome] of [
      ["Headlight Polishing Clinic", "Recap photos are taken for a week after the event."],
      ["Food Drive Drop-off", "Recap posted. Your attendance is confirmed."],
    ] as const) {
      await page.goto(`/club-recap/${idOf(`club event ${title}`)}?clubId=${NIGHT_SHIFT}`);
      await pickPhoto(page, "Add photos");
      await press(page, "POST RECAP");
      await shows(page, outcome);
    }
  });
});

test.describe("an owner", () => {
  test.use({ as: "callum" });

  test("transfers the club and leaves it", async ({ page }) => {
    await page.goto(`/club/${clubId("salt-road")}/members`);
    await press(page, /^Actions for Maeve/);
    await press(page, "Make owner");
    await press(page, "MAKE OWNER");
    await shows(page, /owns the club now/);
    await expect(page.getByRole("button", { name: /^Actions for Maeve/ })).toHaveCount(0);
    await page.getByRole("button", { name: "More", exact: true }).click();
    await press(page, "Leave club");
    await page
      .getByRole("alertdialog")
      .getByRole("button", { name: /^Leave/ })
      .click();
    await shows(page, "Members only");
  });
});
