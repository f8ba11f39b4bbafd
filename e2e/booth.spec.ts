/*
 * Covers the business side of the app from three seats: a member who opens a shop or writes to
 * one, an owner who answers customers, and a staff member who sends a request to navigators. Each
 * group sets its own member with test.use. The owner's test depends on the demo's counts of
 * waiting inquiries and replies, so changes to that data show up here.
 */
import { shopChatId } from "../backend/world/chat/shopChats";
import { shopId } from "../backend/world/ids";
import { expect, press, test, type } from "./journey";

test.describe("a member", () => {
  test.use({ as: "marit" });

  test("signs a business up and sets its hours", async ({ page }) => {
    await page.goto("/my-shop");
    await press(page, "PUT YOUR SHOP ON ZV");
    await type(page, "BUSINESS NAME", "Torque House");
    // Sent without a city first, to see the form ask for it; the name already typed must still be
    // there for the second press.
    await press(page, "CREATE MY SHOP PAGE — FREE");
    await expect(page.getByText("Which city are you in?").first()).toBeVisible();
    await type(page, "CITY", "Guelph");
    await press(page, "CREATE MY SHOP PAGE — FREE");
    await expect(page).toHaveURL(/\/shop\//);

    // Going back returns to the owner's page, which now lists the steps for the new shop instead
    // of the invitation.
    await page.goBack();
    await expect(page.getByText("Opens once your shop is live")).toBeVisible();
    await press(page, /^Opening hours/);
    await type(page, "Mon opening time", "08:00");
    await press(page, "Mark Sun as closed");
    await press(page, "SAVE HOURS");
    await expect(page.getByText("Hours updated").first()).toBeVisible();

    // The hours are read again after a reload, so the check covers what was saved and not what the
    // form still held. Sunday's button now offers the opposite action, which shows that the day is
    // closed.
    await page.reload();
    await press(page, /^Opening hours/);
    await expect(page.getByLabel("Mon opening time")).toHaveValue("08:00");
    await expect(page.getByRole("button", { name: "Mark Sun as open" })).toBeVisible();
  });

  test("a customer who opens a link to a shop's inbox gets their own thread instead", async ({ page }) => {
    await page.goto(`/shop-inbox/${shopId("brass-nut")}`);
    // The address must change from the inbox to the thread between this shop and marit. The id is
    // used as a pattern without anchors, so it may stand anywhere in the URL.
    await expect(page).toHaveURL(new RegExp(shopChatId("brass-nut", "marit")));
    await type(page, "Message the shop", "Thursday it is.");
    await press(page, "Send");
    await expect(page.getByLabel("Message the shop")).toHaveValue("");
    await expect(page.getByText("Thursday it is.")).toBeVisible();
  });
});

test.describe("an owner", () => {
  test.use({ as: "rafael" });

  test("adds a photo, and answers an inquiry, a review and a customer's message", async ({ page }) => {
    await page.goto("/my-shop");
    // The listener has to exist before the press opens the chooser.
    const chosen = page.waitForEvent("filechooser");
    await press(page, "Add to gallery");
    await (await chosen).setFiles("backend/pictures/shop-garage.jpg");
    await expect(page.getByText("Photo added").first()).toBeVisible();

    await press(page, /^Customer inquiries.*2 waiting on you/);
    await press(page, "Reply");
    await type(page, "Type your reply", "Yes, leave the key in the box.");
    await press(page, "Send reply");
    // Two matches are expected once the new reply is shown, and the check retries until there are
    // exactly two.
    await expect(page.getByText("You replied")).toHaveCount(2);
    // Closes the panel to get back to the overview, where the number waiting must have dropped
    // from two to one.
    await page.keyboard.press("Escape");
    await expect(page.getByText("1 waiting on you")).toBeVisible();

    await press(page, /^Reviews/);
    // The same words name the button that opens the form, the field and the button that sends it,
    // so the order of these three steps matters.
    await press(page, "Reply as Brass Nut");
    await type(page, "Reply as Brass Nut", "Come back with the next one.");
    await press(page, "Reply as Brass Nut");
    await expect(page.getByText("Brass Nut replied")).toBeVisible();
    await page.keyboard.press("Escape");

    await press(page, /^Inbox/);
    await page.getByRole("link", { name: /I found a wagon/ }).click();
    await type(page, "Reply as Brass Nut", "Saturday suits.");
    await press(page, "Send");
    await expect(page.getByText("As Brass Nut · you")).toBeVisible();
    await page.goBack();
    // Back in the list, the thread's preview must show the newest message with the shop's name in
    // front, not the owner's.
    await expect(page.getByText("Brass Nut: Saturday suits.")).toBeVisible();
  });
});

test.describe("staff", () => {
  test.use({ as: "imani" });

  test("send a request from a navigator's page", async ({ page }) => {
    await page.goto("/navigators");
    await press(page, "Imports");
    await page.getByRole("link", { name: /Auction sheets/ }).click();
    await press(page, "SEND A REQUEST");
    await type(page, "THE CAR", "A kei truck");
    await type(page, "DETAILS", "White, with four-wheel drive.");
    await press(page, "SEND REQUEST");
    // A new request starts with no interested navigators, so the zero shows that it was created
    // and opened.
    await expect(page.getByText("0 navigators interested")).toBeVisible();
  });
});
