import type { Page } from "@playwright/test";
import { buildId } from "../backend/world/garage/garage";
import { putFinger } from "./finger";
import { expect, press, test, type } from "./journey";

const vanilla = `/build/${buildId("vanilla")}`;

const shown = (page: Page, words: string | RegExp) => page.getByText(words).filter({ visible: true }).first();

async function addPhotos(page: Page, button: string) {
  const chosen = page.waitForEvent("filechooser");
  await press(page, button);
  await (await chosen).setFiles(["backend/pictures/part-brakes.jpg", "backend/pictures/part-wheels.jpg"]);
}

test.describe("as the owner", () => {
  test.use({ as: "marit" });

  test("a build is started, and gets a part of the catalog and a new cover", async ({ page }) => {
    await page.goto("/build-new");
    await press(page, "START BUILD");
    await expect(shown(page, "Pick which car this build is for.")).toBeVisible();
    await page.getByRole("radio").first().click();
    await type(page, "BUILD NAME", "Second wind");
    await press(page, "START BUILD");
    await expect(shown(page, "No build updates yet")).toBeVisible();

    await press(page, "Edit build");
    await addPhotos(page, "Add photos");
    await type(page, "TITLE", "Third wind");
    await press(page, "Add a part");
    await type(page, "Part", "downpipe");
    await press(page, "Ashgrove Stainless Downpipe");
    await type(page, "Price", "450.50");
    await expect(page.getByRole("progressbar")).toHaveCount(0);
    await page
      .getByRole("button", { name: /^Make photo/ })
      .last()
      .click();
    await press(page, "SAVE BUILD");

    await expect(shown(page, "Third wind")).toBeVisible();
    await page.getByRole("tab", { name: "Mods (1)" }).click();
    await expect(shown(page, "$451")).toBeVisible();
    await page.getByRole("link", { name: "Ashgrove Stainless Downpipe: see the part" }).click();
    await expect(shown(page, "1 build run it")).toBeVisible();
    await press(page, "Are you the maker? Claim this page");
    await type(page, "Work email, phone or website", "marit@ashgrove.example");
    await press(page, "Send claim");
    await expect(shown(page, /Your code: ZV-/)).toBeVisible();
  });

  test("an entry is written with photos and parts, edited, commented on and deleted", async ({ page }) => {
    await page.goto(vanilla);
    await press(page, "ADD A BUILD UPDATE");
    await type(page, "TITLE", "It stops now");
    await type(page, "Brand and part", "track brake pads");
    await press(page, "Haltwell Track Brake Pads");
    await type(page, "COST", "1200,50");
    await addPhotos(page, "Add photo");
    await type(page, "Caption for photo 2 (optional)", "Bedded in");
    await press(page, "POST UPDATE");

    await shown(page, "It stops now").click();
    await expect(shown(page, "$1,200.5")).toBeVisible();
    await press(page, "Edit");
    await expect(page.getByLabel("Caption for photo 2 (optional)")).toHaveValue("Bedded in");
    await type(page, "FITTED BY", "My uncle");
    await press(page, "SAVE CHANGES");
    await expect(shown(page, "My uncle")).toBeVisible();

    await type(page, "Add a comment", "No more squeal.");
    await press(page, "Post comment");
    await expect(shown(page, "1 COMMENT")).toBeVisible();

    await press(page, "Delete");
    await expect(shown(page, "Delete this update?")).toBeVisible();
    await press(page, "Delete");
    await expect(page.getByText("It stops now")).toHaveCount(0);
  });

  test("the journal is reordered by a drag, and put back in date order", async ({ page }) => {
    await page.goto(vanilla);
    const order = () =>
      page
        .getByRole("button", { name: /^Move .* up$/ })
        .evaluateAll((arrows) => arrows.map((arrow) => arrow.ariaLabel));
    const handle = page.getByTestId("drag-handle-0");
    await press(page, "REORDER UPDATES");
    await page.getByTestId("drag-handle-1").scrollIntoViewIfNeeded();
    const [first, second, ...rest] = await order();

    const { x, y } = (await handle.boundingBox()) ?? { x: 0, y: 0 };
    const finger = await putFinger(page, { x: x + 18, y: y + 22 });
    await finger.moveTo({ x: x + 18, y: y + 22 + 50 }, 5);
    await finger.lift();
    await expect.poll(async () => (await order())[0]).toBe(second);
    const dragged = await order();
    await press(page, "SAVE ORDER");

    await press(page, "REORDER UPDATES");
    await expect.poll(order).toEqual(dragged);
    await press(page, "SORT BY DATE");
    await press(page, "REORDER UPDATES");
    await expect.poll(order).toEqual([first, second, ...rest]);
  });

  test("photos are posted to the grid", async ({ page }) => {
    await page.goto(`${vanilla}?tab=photos`);
    await press(page, "POST PHOTOS");
    await addPhotos(page, "Add photo");
    await type(page, "CAPTION (OPTIONAL)", "Clean at last");
    await press(page, "POST 2 PHOTOS");
    await expect(page.getByRole("link", { name: "Clean at last, 2 photos" })).toBeVisible();
  });
});

test.describe("as another member", () => {
  test.use({ as: "theo" });

  test("a build is found in the tab and followed, and an entry liked", async ({ page }) => {
    await page.goto("/builds");
    await page
      .getByText(/ mods? · \d+ views/)
      .first()
      .click();
    await expect(page.getByTestId("build-page-tabs")).toBeVisible();

    const answered = (path: RegExp) =>
      page.waitForResponse((response) => path.test(response.url()) && response.request().method() === "POST");
    await page.goto(vanilla);
    await Promise.all([answered(/follow$/), press(page, "FOLLOW BUILD")]);
    const hearts = page.getByRole("button", { name: "Unlike this entry" });
    await expect(page.getByRole("button", { name: "Like this entry", exact: true }).first()).toBeVisible();
    const liked = await hearts.count();
    await Promise.all([answered(/like$/), press(page, "Like this entry")]);

    await page.reload();
    await expect(page.getByRole("button", { name: "FOLLOWING" })).toBeVisible();
    await expect(hearts).toHaveCount(liked + 1);
  });
});
