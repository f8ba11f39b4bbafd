import type { Page } from "@playwright/test";
import { lobbyId } from "../backend/world/cruise/demo";
import { corner } from "../backend/world/cruise/routes";
import { putFinger } from "./finger";
import { expect, press, test, type } from "./journey";

const { lat: latitude, lng: longitude } = corner("toronto");

test.use({ as: "marit", permissions: ["geolocation"], geolocation: { latitude, longitude } });

/** Presses a button below the list of routes. Scrolling there loads the last routes, which move the button down. */
async function pressBelowRoutes(page: Page, name: string) {
  await page.getByRole("button", { name }).scrollIntoViewIfNeeded();
  await expect(page.getByRole("link", { name: /^Brake Pad Bedding Route/ })).toBeVisible();
  await press(page, name);
}

test("a route is drawn, published and ridden to its end", async ({ page }) => {
  test.slow();
  await page.goto("/cruise");
  await pressBelowRoutes(page, "BUILD A ROUTE");
  await expect(page.getByTestId("map")).toHaveAttribute("aria-busy", "false");
  for (const [index, x] of [120, 260].entries()) {
    const finger = await putFinger(page, { x, y: 260 });
    await expect(page.getByTestId(`wp-${index}`)).toBeVisible();
    await finger.lift();
  }
  await type(page, "ROUTE NAME", "Across Town");
  await press(page, "PUBLISH ROUTE");
  const published = page.getByRole("link", { name: /^Across Town/ });
  await expect(published).toBeVisible();
  await expect(page.getByText("BUILD A ROUTE")).toHaveCount(1); // there is no second list below
  await published.click();

  const directions = page.waitForResponse(/driving-traffic/);
  await press(page, "GO");
  const { routes } = await (await directions).json();
  await expect(page.getByText(/^Stop \d of 2$/)).toBeVisible();
  const devtools = await page.context().newCDPSession(page);
  // Waits for each position, because the browser drops those that follow each other too quickly.
  await page.evaluate("navigator.geolocation.watchPosition(({ coords }) => (globalThis.lastFix = coords))");
  for (const [lng, lat] of routes[0].geometry.coordinates) {
    await devtools.send("Emulation.setGeolocationOverride", { latitude: lat, longitude: lng, accuracy: 5 });
    await page.waitForFunction(`globalThis.lastFix?.latitude === ${lat} && lastFix.longitude === ${lng}`);
  }
  await expect(page.getByText("You have arrived", { exact: true })).toBeVisible();
  const spoken = await page.evaluate("globalThis.spoken.join()");
  expect(spoken).toContain("Stop 1 of 2. Next stop ahead.");
  expect(spoken).not.toContain("Rerouting.");
  await press(page, "Done");
  await expect(page.getByText("THE ROUTE · 2 STOPS")).toBeVisible();
});

test("a GPX file comes in private, is renamed and published, and leaves the list when deleted", async ({ page }) => {
  await page.goto("/cruise");
  await pressBelowRoutes(page, "IMPORT ONE YOU ALREADY HAVE");
  const chooser = page.waitForEvent("filechooser");
  await press(page, "Choose a file");
  const gpx = '<gpx><trk><trkpt lat="43.65" lon="-79.38"/><trkpt lat="43.67" lon="-79.39"/></trk></gpx>';
  await (await chooser).setFiles({ name: "lake_run.gpx", mimeType: "application/gpx+xml", buffer: Buffer.from(gpx) });
  await expect(page.getByLabel("NAME IT (OPTIONAL)")).toHaveValue("lake run");
  await press(page, "IMPORT ROUTE");
  await expect(page.getByText("Private — just you")).toBeVisible();

  await press(page, "More");
  await press(page, "Edit route details");
  await type(page, "ROUTE NAME", "Lake Run North");
  await page.getByRole("radio", { name: /^Public/ }).click();
  await press(page, "SAVE CHANGES");
  await expect(page.getByRole("heading", { name: "Lake Run North" }).first()).toBeVisible();

  await page.goto("/cruise");
  const card = page.getByRole("link", { name: /^Lake Run North/ });
  await card.click();
  await press(page, "More");
  await press(page, "Delete route");
  await press(page, "Delete");
  await expect(page.getByRole("link", { name: /^Escarpment Steps/ })).toBeVisible();
  await expect(card).toHaveCount(0);
});

test("a lobby is joined by its password, after a wrong one", async ({ page }) => {
  await page.goto("/cruise/lobbies");
  await page.getByText("Old Iron Shakedown").click();
  await type(page, "Password", "guess");
  await press(page, "Join");
  await expect(page.getByText("Wrong password.")).toBeVisible();
  await press(page, "OK");
  await type(page, "Password", "demo");
  await press(page, "Join");
  await expect(page).toHaveURL(`/cruise/live/${lobbyId("Old Iron Shakedown")}`);
});

test("a private area is added where the member is, and paused", async ({ page }) => {
  await page.goto("/settings/privacy-zones");
  await press(page, "Add a private area (0/5)");
  await type(page, "NAME", "Workshop");
  await expect(page.getByRole("button", { name: "Save area" })).toBeEnabled();
  await press(page, "500 m");
  await press(page, "Save area");
  await expect(page.getByText("500 m around this spot · tap to edit")).toBeVisible();
  await press(page, "Pause Workshop");
  await press(page, "Pause 24h");
  await page.reload();
  await expect(page.getByText("Paused — visible here for 24h")).toBeVisible();
});
