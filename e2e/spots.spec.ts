import { addPhoto, expect, loseNext, press, test, type } from "./journey";

test.use({ as: "marit", permissions: ["geolocation"], geolocation: { latitude: 43.7, longitude: -79.3 } });

test("a member adds a spot, renames it, and tags it on a post, whose photo joins the spot", async ({ page }) => {
  await page.goto("/spots");
  await press(page, "ADD A SPOT");
  await expect(page.getByTestId("map")).toBeVisible();
  await type(page, "NAME", "Bluffs lookout");
  await press(page, "ADD SPOT");
  await expect(page.getByText("Add at least one photo of the spot")).toBeVisible();
  await addPhoto(page);
  await press(page, "ADD SPOT");
  await expect(page.getByRole("heading", { name: "Bluffs lookout" })).toBeVisible();

  await press(page, "Edit");
  await type(page, "NAME", "Top of the Bluffs");
  await press(page, "SAVE CHANGES");
  await expect(page.getByRole("heading", { name: "Top of the Bluffs" })).toBeVisible();

  await page.goto("/composer?dest=Build");
  await press(page, "Tag a photo spot (optional)");
  await press(page, "Use my location");
  await press(page, /^Top of the Bluffs/);
  await expect(page.getByRole("button", { name: "Clear the spot" })).toBeVisible();
  await page.getByLabel("Your post").fill("Worth the climb.");
  await addPhoto(page);
  await expect(page.getByRole("button", { name: /^Remove photo/ })).toBeVisible();
  const posted = page.waitForResponse("**/services/builds/journey");
  await press(page, "ADD TO JOURNAL");
  await posted;

  await page.goto("/");
  await page.getByRole("link", { name: /^Photo spot: Top of the Bluffs/ }).click();
  await expect(page.getByRole("heading", { name: "Photos · 2" })).toBeVisible();
});

test("a spot too close to another adds its photo to that one", async ({ page }) => {
  const { data } = await (await page.request.get("/services/spots/spots?q=Polson")).json();
  const [{ latitude, longitude }] = data.spots;
  await page.goto(`/spot-new?lat=${latitude}&lng=${longitude}&name=The pier`);
  await addPhoto(page);
  await press(page, "ADD SPOT");
  await press(page, "ADD MY PHOTOS THERE");
  await expect(page.getByRole("heading", { name: "Photos · 2" })).toBeVisible();
});

test("a member spots a car, whose photo was lost once, and gets its claim link", async ({ page }) => {
  await page.goto("/spotting-new");
  await loseNext(page, "**/services/uploads/*", "PUT");
  const chosen = page.waitForEvent("filechooser");
  await press(page, "Upload photos");
  await (await chosen).setFiles("backend/pictures/spot-pass.jpg");
  await press(page, "Retry photo 1");
  await press(page, "Pick the year, make and model");
  for (const step of [/^\W*Mazda/, /^MX-5/, /^1996$/]) await page.getByText(step).last().click();
  await press(page, "POST SPOTTING");
  await expect(page.getByText("Spotted! +10 XP")).toBeVisible();
  await expect(page.getByText(/\/claim\/\w{8}$/)).toBeVisible();
});

test.describe("a signed-out owner", () => {
  test.use({ as: "" });

  test("claims a spotted car, which goes into the garage after the sign-in", async ({ page }) => {
    await page.goto("/claim/MXQ7KP2A");
    await press(page, "CLAIM YOUR CAR");
    await press(page, "I already have an account");
    await type(page, "Email or username", "jonas");
    await type(page, "Password", "demo");
    await press(page, "SIGN IN");
    await press(page, "OPEN IN MY GARAGE");
    await expect(page).toHaveURL(/\/vehicle\//);
  });
});

test.describe("another member", () => {
  test.use({ as: "jonas" });

  test("removes a like that the list didn't show", async ({ page }) => {
    await page.goto("/spotting");
    const liked = page.waitForResponse("**/services/interactions");
    await page.getByRole("button", { name: "Like this spotting" }).first().click();
    await liked;
    await page.reload();
    await page.getByRole("button", { name: "Like this spotting" }).first().click();
    await expect(page.getByRole("button", { name: "Like this spotting", exact: true }).first()).toHaveText(/0$/);
  });
});
