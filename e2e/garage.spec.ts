import type { Page } from "@playwright/test";
import { carId } from "../backend/world/garage/garage";
import { memberId } from "../backend/world/people";
import { expect, loseNext, press, test, type } from "./journey";

async function choose(page: Page, field: string, option: string) {
  await press(page, new RegExp(`^${field}:`));
  await page.getByTestId("sheet").getByText(option, { exact: true }).click();
  await expect(page.getByTestId("sheet")).toHaveCount(0);
}

test.describe("a member without a car", () => {
  test.use({ as: "hugo" });

  test("parks a car with photos, edits it, hides it and deletes it", async ({ page }) => {
    await page.goto("/garage");
    await press(page, "+ Add Ride");
    await choose(page, "MAKE", "Honda");
    await choose(page, "MODEL", "S2000");
    await choose(page, "YEAR", "2003");
    const chosen = page.waitForEvent("filechooser");
    await press(page, "Add photo");
    await (await chosen).setFiles(["backend/pictures/cherry-front.jpg", "backend/pictures/detail-cabin.jpg"]);
    await expect(page.getByRole("button", { name: /^Remove photo/ })).toHaveCount(2);
    await press(page, "Park It");
    await expect(page.getByText("2 photos")).toBeVisible();
    await expect(page.getByText("240 hp")).toBeVisible();

    await press(page, "Edit");
    await page.getByRole("tab", { name: "Specs" }).click();
    await type(page, "HORSEPOWER", "310");
    await page.getByRole("tab", { name: "Mods" }).click();
    await press(page, "Add a modification");
    await press(page, "Forced Induction");
    await type(page, "Modification", "Supercharger");
    await type(page, "Cost", "4,200");
    await loseNext(page, "**/services/garage/vehicles/*", "PUT");
    await press(page, "Save Changes");
    await expect(page.getByText("Couldn't save that change - try again.")).toBeVisible();
    await press(page, "Save Changes");
    await expect(page.getByText("factory 240 hp")).toBeVisible();
    await expect(page.getByText("$4,200 invested")).toBeVisible();

    await page.getByRole("switch", { name: "Hide my car" }).click();
    await expect(page.getByText("Hidden — only you can see this car now.")).toBeVisible();

    await press(page, "Delete this vehicle");
    await press(page, "Delete");
    await expect(page.getByText("No rides yet — add your first car.")).toBeVisible();
  });

  test("requests a car that the catalog lacks, and is offered one that it has", async ({ page }) => {
    await page.goto("/addride");
    await press(page, /^MAKE: Choose/);
    await type(page, "Search", "mazda rx-7");
    await press(page, /^Can't find your car/);
    await press(page, "SEND REQUEST");
    await press(page, "USE MAZDA RX-7");

    await press(page, "MODEL: RX-7");
    await type(page, "Search", "Cosmo");
    await press(page, /^Can't find your car/);
    await press(page, "SEND REQUEST");
    await press(page, "See my car requests");
    await expect(page.getByText("Mazda Cosmo", { exact: true })).toBeVisible();
    await expect(page.getByText("Car · Asked just now")).toBeVisible();
  });

  test("likes and comments on another member's car, and reports a factory figure", async ({ page }) => {
    await page.goto(`/vehicle/${carId("graphite")}?owner=${memberId("marit")}`);
    await press(page, "Like this car");
    await expect(page.getByRole("button", { name: "Unlike this car" })).toBeVisible();
    await expect(page.getByText(/^MILEAGE/)).toHaveCount(0);

    await press(page, /^CONFIGURATION/);
    await press(page, "Report it");
    await expect(page.getByText("Reported — thanks")).toBeVisible();

    await press(page, "Go to the comments");
    await expect(page.getByLabel("Add a comment")).toBeFocused();
    await page.keyboard.type("The right colour.");
    await press(page, "Post comment");
    await expect(page.getByLabel("Add a comment")).toHaveValue("");
    await expect(page.getByText("The right colour.")).toBeVisible();
  });
});

test.describe("a seller", () => {
  test.use({ as: "marit" });

  test("confirms before hiding a listed car, and the listing disappears", async ({ page }) => {
    const listing = `/vehicle/${carId("cobalt")}?listing=1`;
    await page.goto(listing);
    await expect(page.getByText("$38,500")).toBeVisible();

    await page.goto(`${listing}&owner=${memberId("marit")}`);
    const hide = page.getByRole("switch", { name: "Hide my car" });
    await hide.click();
    await press(page, "Keep it visible");
    await expect(hide).not.toBeChecked();
    await hide.click();
    await press(page, "Hide it");
    await expect(page.getByText("Hidden — only you can see this car now.")).toBeVisible();

    await page.goto(listing);
    await expect(page.getByText("This listing isn't available.")).toBeVisible();
  });
});
