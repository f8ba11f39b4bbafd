import type { Page } from "@playwright/test";
import { meetId } from "../backend/world/meets/plan";
import { expect, press, test, type } from "./journey";

const pathOf = (title: string) => `/meet/${meetId(title)}`;

async function acceptWaiver(page: Page) {
  await page.getByRole("checkbox", { name: "I have read and agree to these terms" }).click();
  await press(page, "Continue");
  await expect(page.getByText("This event requires a waiver")).toBeHidden();
}

test.describe("as Marit", () => {
  test.use({ as: "marit" });

  test("a member goes through the waiver, the questions, the house rules and the car", async ({ page }) => {
    await page.goto(pathOf("Cars Only Canyon Run"));
    await press(page, "Let's go");
    await acceptWaiver(page);
    await press(page, "Brisk");
    await press(page, "Continue");
    await press(page, "I agree — put me on the list");
    await page.getByRole("radio", { name: /Lexus/ }).click();
    await press(page, "LET'S GO WITH THIS CAR");

    await expect(page.getByText(/^Your car: .*Lexus/)).toBeVisible();
    await expect(page.getByText("5 going", { exact: true })).toBeVisible();
    await page.getByRole("tab", { name: "Cars" }).click();
    await page.getByRole("link", { name: "View the full list of 5 cars" }).click();
    await expect(page.getByRole("link", { name: /Lexus.*Marit/ })).toBeVisible();
  });

  test("a declined card buys nothing; the next one buys a ticket, which unlocks the address", async ({ page }) => {
    await page.goto(pathOf("Underground, Level Minus Three"));
    async function pay(card: string, outcome: string) {
      const opened = page.waitForEvent("popup");
      await press(page, "Get a ticket · $20.00");
      const checkout = await opened;
      await type(checkout, "Card number", card);
      await press(checkout, /^Pay/);
      await expect(checkout.getByText(outcome)).toBeVisible();
      await checkout.close();
      await expect(page.getByText("If your payment went through, your ticket is in My Tickets")).toBeVisible();
    }

    await pay("4000 0000 0000 0002", "Your card was declined.");
    await expect(page.getByText("Address for ticket holders", { exact: true })).toBeVisible();
    await pay("4242 4242 4242 4242", "Payment complete");
    await expect(page.getByText("Wellington garage")).toBeVisible();
  });

  test("a guest with a shared link signs in, asks to join a private meet and is let in", async ({ page, browser }) => {
    const loaded = page.waitForRequest(/join-requests$/);
    await page.goto(pathOf("Garage Warming"));
    const request = await loaded;
    const headers = { authorization: request.headers().authorization ?? "" };
    const shared = await page.request.post(request.url().replace("join-requests", "share-grant"), { headers });
    const link = `${page.url()}?share=${(await shared.json()).grant}`;

    // The preview signs a browser in once, and its cookie says that this is done. With the cookie alone, this browser
    // is a guest's.
    const other = await browser.newContext({ storageState: { cookies: await page.context().cookies(), origins: [] } });
    const guest = await other.newPage();
    await guest.goto(link);
    await press(guest, "Request to join");
    await press(guest, "I already have an account");
    await type(guest, "Email or username", "priya");
    await type(guest, "Password", "demo");
    await press(guest, "SIGN IN");
    await expect(guest).toHaveURL(/\/meet\//);
    await press(guest, "Request to join");
    await expect(guest.getByRole("button", { name: "Requested" })).toBeDisabled();
    await expect(guest.getByText("14 Ashdale Ave")).toHaveCount(0);

    await page.reload();
    await press(page, /^Approve Priya/);
    await expect(page.getByText("REQUESTS TO JOIN (1)")).toBeVisible();

    await guest.reload();
    await press(guest, "Let's go");
    await press(guest, "Just me / no car");
    await expect(guest.getByText("You're on the list for Garage Warming")).toBeVisible();
    await other.close();
  });
});

test.describe("as Isaac", () => {
  test.use({ as: "isaac" });

  test("a member joins the waitlist of a full meet and leaves it", async ({ page }) => {
    await page.goto(pathOf("Skidpad School"));
    await press(page, "Full · Join waitlist");
    await acceptWaiver(page);
    await press(page, "Never");
    await press(page, "Continue");
    await press(page, "On the waitlist · #3 · Leave");
    await press(page, "Leave");
    await expect(page.getByRole("button", { name: "Full · Join waitlist" })).toBeVisible();
  });

  test("nights chosen on the day screen are saved on return to the meet", async ({ page }) => {
    await page.goto(pathOf("Tuesday Tech Nights"));
    await press(page, "You're going · tap to change");
    await page.getByRole("checkbox").nth(1).click();
    await page.getByTestId("days-confirm").click();
    await expect(page.getByText(/You're going .* \+ 2 more/)).toBeVisible();
    await press(page, "You're going · tap to change");
    await page.getByRole("checkbox", { checked: false }).click();
    await page.getByTestId("days-confirm").click();
    await expect(page.getByText(/You're going .* \+ 3 more/)).toBeVisible();
  });
});

test.describe("as Samira", () => {
  test.use({ as: "samira", permissions: ["geolocation"], geolocation: { latitude: 43.65, longitude: -79.38 } });

  test("a ticket holder opens the day's route and joins the event's hub", async ({ page }) => {
    await page.goto(pathOf("Lakeshore Concours"));
    await expect(page.getByText("Arrival window")).toBeVisible();
    await press(page, /^Midnight Noodle Loop/);
    await expect(page).toHaveURL(/\/cruise\/[\w-]+\?grant=/);
    await page.goBack();

    await press(page, /^Join$/);
    await expect(page.getByRole("button", { name: /^People: / })).toBeVisible();
    await page.goBack();
    await expect(page.getByRole("button", { name: "Open", exact: true })).toBeVisible();
  });

  test("a cruise to a meet opens a lobby with the meet as its destination", async ({ page }) => {
    await page.goto(pathOf("Escarpment Weekender"));
    await press(page, "Directions to the meet");
    await press(page, /Cruise there together/);
    await expect(page).toHaveURL(/\/cruise\/live\/.+destName=Escarpment/);
    await expect(page.getByRole("button", { name: /^People: / })).toBeVisible();
  });
});
