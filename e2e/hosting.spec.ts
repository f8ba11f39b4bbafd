import { readFile } from "node:fs/promises";
import type { Page } from "@playwright/test";
import { meetId } from "../backend/world/meets/plan";
import { expect, press, test, type } from "./journey";

const choose = (page: Page, name: string) => page.getByRole("radio", { name, exact: true }).click();
const pickDay = (page: Page, rail: string) =>
  page.getByRole("radiogroup", { name: rail, exact: true }).getByRole("radio").nth(3).click();

async function pickTime(page: Page, field: string) {
  await press(page, `${field}: not set`);
  await press(page, "DONE");
  // When the sheet has closed, the focus returns to the button and scrolls the form. A click during that scroll is
  // lost.
  await expect(page.getByRole("button", { name: `${field}: ` })).toBeFocused();
}

async function publish(page: Page) {
  const answered = page.waitForResponse(
    (response) => response.request().method() === "POST" && /meets\/$/.test(response.url()),
  );
  await press(page, "PUBLISH MEET");
  return (await (await answered).json()).data.id;
}

/** Opens a page of the app, signed in as this member. */
async function openAs(page: Page, name: string, path: string) {
  await page.goto(`/login?email=${name}@example.org`);
  await type(page, "Password", "demo");
  await press(page, "SIGN IN");
  await expect(page.getByLabel("Password")).toBeHidden();
  await page.goto(path);
}

test("a member hosts a meet, edits it and deletes it", async ({ page }) => {
  await openAs(page, "marit", "/host-meet");
  const chooser = page.waitForEvent("filechooser");
  await press(page, /^Add photo/);
  const uploaded = page.waitForResponse((response) => !!response.request().postData()?.includes("upload-image"));
  await (await chooser).setFiles("backend/pictures/harbour-front.jpg");
  const { fileUrl } = (await (await uploaded).json()).data;
  await type(page, "MEET NAME", "Tuesday in the Lot");
  await press(page, "PUBLISH MEET");
  await expect(page.getByText("Pick a date.")).toBeVisible();
  await pickDay(page, "Date");
  await pickTime(page, "Start time");
  await type(page, "Venue or lot name", "Behind the bakery");
  await type(page, "Search the meet address", "12 King St Toronto");
  await page
    .getByRole("button", { name: /^12 King/ })
    .first()
    .click();
  const id = await publish(page);
  await expect(page.getByText("Meet published — see you in the lot")).toBeVisible();
  await expect(page).toHaveURL(/\/meets$/);
  expect(await (await page.request.get(`/services/meets/${id}`)).text()).toContain(fileUrl);

  await page.goto(`/meet/manage/${id}`);
  await press(page, /^Edit the details/);
  await type(page, "NAME", "Wednesday in the Lot");
  await press(page, "SAVE CHANGES");
  await expect(page.getByText("Wednesday in the Lot")).toBeVisible();
  await press(page, /^Delete this meet/);
  await press(page, "Delete");
  await expect(page.getByText("Meet deleted")).toBeVisible();
});

test("a ticket to a new event is bought, transferred and claimed", async ({ page }) => {
  await openAs(page, "marit", "/host-meet");
  await choose(page, "An event");
  await type(page, "EVENT NAME", "Harvest Run");
  await pickDay(page, "The day date");
  await pickTime(page, "Stop 1 time");
  await type(page, "Stop 1 name", "Roll out");
  await type(page, "Stop 1 place", "Old Mill");
  await page.getByTestId("loc-hide-address").click();
  await expect(page.getByTestId("loc-hide-address")).toBeChecked();
  await choose(page, "Ticketed");
  await type(page, "CAR TICKET", "15,50");
  await type(page, "SPOTS", "10");
  await expect(page.getByText("$155.00")).toBeVisible();
  const id = await publish(page);

  await openAs(page, "samira", `/meet/${id}`);
  await expect(page.getByText("Address for people going").first()).toBeVisible();
  await press(page, /^Get a pass/);
  const opened = page.waitForEvent("popup");
  await press(page, "Continue · $15.50");
  const payment = await opened;
  await payment.getByLabel("Card number").fill("4242 4242 4242 4242");
  await press(payment, "Pay $15.50 CAD");
  await expect(payment.getByText("Payment complete")).toBeVisible();
  await payment.close();

  await page.goto("/tickets");
  const card = page.getByTestId("ticket-card").filter({ hasText: "Harvest Run" });
  const linked = page.waitForResponse(
    (response) => response.request().method() === "POST" && /transfer$/.test(response.url()),
  );
  await card.getByRole("button", { name: "GIVE THIS TICKET AWAY" }).click();
  const token = (await (await linked).json()).transferUrl.split("/").at(-1);
  await expect(card.getByText(/^A link is out/)).toBeVisible();

  await openAs(page, "gideon", `/ticket-claim/${token}`);
  await press(page, "CLAIM THIS TICKET");
  await expect(card.getByText("Old Mill")).toBeVisible();
});

test("a host cancels a ticketed event and refunds all tickets", async ({ page }) => {
  await openAs(page, "marit", `/meet/manage/${meetId("Lakeshore Concours")}`);
  await press(page, /^Cancel this meet/);
  await press(page, /^Cancel & refund \$/);
  const panel = page.getByTestId("cancel-refund-panel");
  await expect(panel.getByText(/bank didn't answer/)).toBeVisible();
  await press(page, "Retry failed refunds");
  await expect(panel.getByText(/^Everyone refunded/)).toBeVisible();
  await expect(page.getByText("$0.00 earned")).toBeVisible();

  const download = page.waitForEvent("download");
  await press(page, "Export the attendee list as CSV");
  const [, ...rows] = (await readFile(await (await download).path(), "utf8")).split("\n");
  expect(rows.filter((row) => row.includes('"refunded"'))).toHaveLength(10);
});
