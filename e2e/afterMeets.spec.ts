/*
 * Walks through what members do around a meet: reviewing its organizer, posting photos of the
 * night, claiming an organizer's page and applying to show a car. The tests act as marit except
 * for the last group, which switches to samira. Ids come from the same helpers that build the demo
 * world, so links follow the demo data, but names, counts and captions are written out and must be
 * kept in step with it.
 */
import { meetId } from "../backend/world/meets/plan";
import { recapId } from "../backend/world/participation/demo";
import { expect, press, test, type } from "./journey";

test.use({ as: "marit" });

// The counts rest on three reviews being there at the start: posting makes four and deleting
// brings it back to three. The first attempt has no stars on purpose, to see the form refuse it.
test("a member reviews an organizer's meet, edits the review and deletes it", async ({ page }) => {
  await page.goto("/member/lakeside.mornings");
  await page.getByRole("tab", { name: "REVIEWS" }).click();
  await press(page, "Write a review");
  await press(page, /^Lakeside Sunrise/);
  await press(page, "POST REVIEW");
  await expect(page.getByText("Pick a star rating first.").last()).toBeVisible();
  await page.getByRole("radio", { name: "4 stars: Really good" }).click();
  await type(page, "HOW WAS IT", "Calm and well run.");
  await press(page, "POST REVIEW");
  await expect(page.getByText("4 reviews", { exact: true })).toBeVisible();

  await press(page, "Edit");
  await type(page, "HOW WAS IT", "Calm, but cold.");
  await press(page, "SAVE REVIEW");
  await expect(page.getByText("Review updated")).toBeVisible();
  await expect(page.getByText("Calm, but cold.")).toBeVisible();

  await press(page, "Delete");
  // Waiting for the question makes sure the confirmation is open before the second Delete, which
  // answers it.
  await expect(page.getByText("Delete your review?")).toBeVisible();
  await press(page, "Delete");
  await expect(page.getByText("3 reviews", { exact: true })).toBeVisible();
});

test("a member posts photos from a night with a tagged car, and finds them on Home", async ({ page, request }) => {
  const id = meetId("Food Drive Cruise");
  // The night is read from an existing recap of the same meet instead of being written out,
  // because the page needs it in its address and the demo's dates move with the clock.
  const { data } = await (await request.get(`/services/meets/recaps/${recapId("Food Drive Cruise", "samira")}`)).json();
  await page.goto(`/recap-new?meetId=${id}&night=${data.recap.night}&meetTitle=Food+Drive+Cruise&have=0`);
  // Start listening before the press that opens the chooser, and await it afterwards. Awaiting
  // here would hang, and listening after the press could miss the event.
  const chooser = page.waitForEvent("filechooser");
  await press(page, "Add photos, 10 left");
  await (await chooser).setFiles("backend/pictures/harbour-front.jpg");
  await press(page, "Tag photo 1");
  // Matches any car by its four-digit year, so the test doesn't depend on which one is offered
  // first.
  await press(page, /^Tag \d{4} /);
  await type(page, "TAG A MEMBER", "@andre");
  await press(page, /^Tag Andr/);
  await press(page, "Done");
  await type(page, "Caption", "What a convoy");
  await press(page, "Post photos");
  await expect(page.getByText(/^Your photos are up/)).toBeVisible();

  // Opens the new post by its caption, then checks that both tags survived posting: the car as a
  // link here, the member through the profile link below.
  await page.getByText("What a convoy").click();
  await expect(page.getByRole("link", { name: /^Car: \d{4} / })).toBeVisible();
  await press(page, "Like these photos");
  await expect(page.getByRole("button", { name: "Unlike these photos" })).toBeVisible();
  await page
    .getByRole("link", { name: /^Open Andr.*'s profile/ })
    .last()
    .click();
  await expect(page).toHaveURL(/member\/andre/);
});

test("an organizer claims their page and finds the code again later", async ({ page }) => {
  await page.goto("/member/escarpment.runs");
  await press(page, "Is this you? Claim this page");
  await type(page, "Best way to reach you (IG DM, phone, email)", "marit@example.org");
  await press(page, "Send claim");
  // Read the code while the confirmation is still showing; it is compared again after the reload.
  const code = await page.getByText(/^ZV-/).innerText();
  await press(page, "Done");

  // Reloading discards the page's state, so the claim and its code must come back from where they
  // were saved.
  await page.reload();
  await press(page, "Your claim on this page");
  await expect(page.getByText("Your claim is in. We review every claim by hand.")).toBeVisible();
  await expect(page.getByText(code)).toBeVisible();
});

test("a meet's page leads to the night's photos and takes a review in the host's sheet", async ({ page }) => {
  await page.goto(`/meet/${meetId("Food Drive Cruise")}`);
  await page.getByRole("link", { name: /Organiser/ }).click();
  await press(page, "Write a review");
  await page.getByRole("radio", { name: "5 stars: Outstanding" }).click();
  await press(page, "POST REVIEW");
  // The sheet is opened a second time because an Edit button there shows that the review now
  // counts as this member's own.
  await page.getByRole("link", { name: /Organiser/ }).click();
  await expect(page.getByRole("button", { name: "Edit" })).toBeVisible();
  // Playwright clicks the centre of an element by default. The position moves the click to 20
  // pixels from its top left corner.
  await page.getByRole("button", { name: "Close", exact: true }).click({ position: { x: 20, y: 20 } });

  await page.getByRole("tab", { name: /photos/i }).click();
  await press(page, /^Photo by @samira/);
  await expect(page.getByText(/^Ten boots full of tins/)).toBeVisible();
});

test.describe("a driver", () => {
  // Overrides the file's member for this group only.
  test.use({ as: "samira" });

  test("applies to show a car and sees the application on the meet's page", async ({ page }) => {
    await page.goto(`/meet/${meetId("Lakeshore Concours")}`);
    await press(page, /^Apply to show your car/);
    await page.getByRole("radio", { name: /^Display/ }).click();
    // Sent without a car first, to see that this meet insists on one. Choosing the Stinger then
    // lets the same application through.
    await press(page, "SEND APPLICATION");
    await expect(page.getByText("This organiser needs to know which car you’re bringing.").last()).toBeVisible();
    await page.getByRole("radio", { name: /Stinger/ }).click();
    await press(page, "SEND APPLICATION");
    await expect(page.getByText("Waiting on the organiser")).toBeVisible();
  });
});
