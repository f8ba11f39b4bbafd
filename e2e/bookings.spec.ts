/*
 * Follows a member through the paid and unpaid sides of shop work: booking, estimates, pick-up,
 * drop-offs and posting a job. Several steps are first done wrong or made to fail, and the test
 * carries on from the same screen to show that nothing filled in was lost. The shown helper
 * carries most of the checks.
 */
import type { Page } from "@playwright/test";
import { serviceJobId } from "../backend/world/bookings/serviceJobs";
import { shopId } from "../backend/world/ids";
import { addPhoto, expect, loseNext, press, test, type } from "./journey";

test.use({ as: "marit" });

/**
 * Takes the last match because the same words can be on the page more than once, and Playwright's
 * visibility check throws when a locator finds several elements.
 */
const shown = (page: Page, words: string | RegExp) => expect(page.getByText(words).last()).toBeVisible();

test("a member books with a new card and a promo code, moves the appointment and cancels it", async ({ page }) => {
  await page.goto(`/shop/${shopId("brass-nut")}`);
  await press(page, /tap to choose another service$/);
  await page.getByText("Carburettor synchronisation", { exact: true }).click();
  await press(page, "Book · $160");
  await page.getByRole("radio", { name: /1967 BMW 1602/ }).click();
  await type(page, "WHAT'S GOING ON? *", "Lumpy idle");
  await type(page, "BEST NUMBER TO REACH YOU *", "416 555 0107");
  await addPhoto(page);
  // Pressed before a time is chosen, to see the form ask for one.
  await press(page, "Book And Pay");
  await shown(page, "Pick a time slot.");
  // Day and time are picked by their place in the list, so the test holds no dates and works
  // whenever it is run.
  await page.getByRole("radiogroup", { name: "Day" }).getByRole("radio").last().click();
  await page.getByRole("radiogroup", { name: "Time" }).getByRole("radio").first().click();

  await press(page, "Add a new card");
  await type(page, "Card number", "4000000000000002");
  await type(page, "Expiry", "1239");
  await type(page, "CVC", "123");
  await type(page, "Postal code", "M5V 2T6");
  await press(page, "Save Card");
  await shown(page, "Your card was declined.");
  // Only the number is typed again; the expiry, CVC and postal code must have survived the
  // declined attempt. The saved card is then recognised by its last digits, 0000, and has to be
  // selected already.
  await type(page, "Card number", "4000001240000000");
  await press(page, "Save Card");
  await expect(page.getByRole("radio", { name: /0000/ })).toBeChecked();

  await type(page, "Promo code (optional)", "decaf");
  await press(page, "APPLY");
  await shown(page, "This shop has no such code.");
  await type(page, "Promo code (optional)", "espresso10");
  await press(page, "APPLY");
  // The discount is a tenth of the $160 service, so the booking further down must come to 160 - 16
  // = $144.00.
  await shown(page, "−$16.00");

  // Set up before the press, so that it applies to that booking request. The member is told no
  // answer came, and the second press must succeed with the slot, card and promo code still in
  // place.
  await loseNext(page, "**/service-jobs/bookings");
  await press(page, "Book And Pay");
  await shown(page, "No answer came — check My Bookings before trying again.");
  await press(page, "Book And Pay");
  await shown(page, "You’re Booked");
  await shown(page, "$144.00");

  await press(page, "View Booking");
  await press(page, "RESCHEDULE");
  // Takes a slot by the shape of its label, such as 9:30, since the free times aren't fixed.
  await press(page, /^\d+:\d\d/);
  await press(page, "Move it");
  await shown(page, /^Rescheduled — see you/);
  await press(page, "CANCEL APPOINTMENT");
  await press(page, "Cancel appointment");
  await shown(page, "You cancelled");
});

test("a member approves an estimate, and rates the shop at the pick-up", async ({ page }) => {
  await page.goto("/my-jobs");
  await press(page, "APPROVE");
  await shown(page, "You approved the work");

  await page.getByRole("link", { name: /Stone chips/ }).click();
  await press(page, "PICKED IT UP");
  // The pick-up is refused until the shop has been rated; the same button then closes the job.
  await shown(page, "Pick a rating first");
  await page.getByRole("radio", { name: "5 stars" }).click();
  await press(page, "PICKED IT UP");
  await shown(page, "Closed out — thanks");
  // Checked after the closing message, because the notice is still there before the job is closed.
  // An element that is gone also counts as hidden.
  await expect(page.getByText("Your car is ready to pick up", { exact: true })).toBeHidden();
});

test("an accepted drop-off joins the garage, and a failed reload keeps the page", async ({ page }) => {
  const id = serviceJobId("Dead battery every Monday");
  await page.goto(`/job/${id}`);
  await shown(page, "Ohmstead wants to book this in");
  // Registered after the page has loaded, so only later reloads of the job fail. The pattern ends
  // at the id, so requests to longer paths below it still go through.
  await page.route(`**/service-jobs/${id}`, (route) => route.abort());
  await press(page, "ACCEPT");
  await press(page, "Add it");
  await shown(page, "Added to your garage");
  // The heading has to remain although the job could not be fetched again.
  await expect(page.getByRole("heading", { name: "1994 Mazda MX-5" })).toBeVisible();
});

test("a member describes a symptom and posts the job instead of picking a shop", async ({ page }) => {
  await page.goto("/service-board");
  await press(page, "Grinding when I brake");
  await shown(page, "2 SHOPS FOR BRAKES");
  await press(page, "POST THE JOB INSTEAD");
  // The symptom chosen earlier must carry over as the job's category, without the member picking
  // it.
  await expect(page.getByRole("radio", { name: "Brakes", exact: true })).toBeChecked();
  await type(page, "TITLE", "Grinding at the front");
  await type(page, "WHAT'S HAPPENING", "Since Tuesday, only at low speed.");
  await addPhoto(page);
  await press(page, "POST THE JOB");
  await expect(page.getByRole("link", { name: /Grinding at the front.*POSTED/ })).toBeVisible();
});
