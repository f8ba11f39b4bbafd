import type { Locator, Page } from "@playwright/test";
import { chatId, clubId } from "../backend/world/ids";
import config from "../playwright.config";
import { putFinger } from "./finger";
import { expect, press, test, type } from "./journey";

test.use({
  as: "marit",
  permissions: ["microphone"],
  launchOptions: { ...config.use?.launchOptions, args: ["--no-sandbox", "--use-fake-device-for-media-stream"] },
});

async function touch(page: Page, target: Locator) {
  await target.click({ trial: true });
  const { x = 0, y = 0, width = 0, height = 0 } = (await target.boundingBox()) ?? {};
  const start = { x: x + width / 2, y: y + height / 2 };
  const finger = await putFinger(page, start);
  return { lift: finger.lift, moveBy: (dx: number) => finger.moveTo({ x: start.x + dx, y: start.y }, 10) };
}

async function swipeLeft(page: Page, target: Locator, distance: number) {
  const finger = await touch(page, target);
  await finger.moveBy(-distance);
  await finger.lift();
}

async function openTool(page: Page, tool: string) {
  await press(page, "More options");
  await press(page, tool);
}

test("a chat is swiped away, brought back, and deleted for good", async ({ page }) => {
  await page.goto("/chats");
  const chidi = page.getByRole("button", { name: /^Chidi Okafor/ });
  await swipeLeft(page, chidi, 120);
  await press(page, "Delete chat");
  await expect(chidi).toBeHidden();
  await press(page, "Undo");

  const closed = page.waitForResponse(/\/close$/);
  const finger = await touch(page, chidi);
  await expect(chidi).toBeHidden();
  await finger.lift();
  await closed;
  await page.goto("/chats");
  // Groups can't be deleted, so a swipe on one turns the page instead.
  const group = page.getByRole("button", { name: /^Sunday roof rack convoy/ });
  await expect(group).toBeVisible();
  await expect(chidi).toBeHidden();
  await swipeLeft(page, group, 180);
  await expect(page.getByRole("tab", { name: /^Clubs/, selected: true })).toBeVisible();
});

test("a group gets a poll, a sticker, a shared meet and a voice note", async ({ page }) => {
  await page.goto(`/chat/${chatId("marit samira jonas")}`);
  await press(page, /^Share a photo,/);
  await press(page, "Poll");
  await type(page, "Poll question", "Which bakery?");
  await type(page, "Option 1", "The far one");
  await press(page, "Send poll");
  await expect(page.getByText("Give 2 to 10 options.")).toBeVisible();
  await type(page, "Option 2", "The near one");
  await press(page, "Send poll");
  await page.getByRole("radio", { name: "The far one, 0 votes" }).click();
  await expect(page.getByRole("radio", { name: "The far one, 1 vote" })).toBeChecked();
  await press(page, "Close poll");
  await expect(page.getByText("1 vote · Closed")).toBeVisible();

  const stored = (kind: string) =>
    page.waitForResponse((answer) => answer.status() === 201 && !!answer.request().postData()?.includes(`"${kind}"`));
  await press(page, "Send a sticker");
  const chosen = page.waitForEvent("filechooser");
  await press(page, "Make a sticker from a photo");
  await (await chosen).setFiles("backend/pictures/cherry-front.jpg");
  await Promise.all([stored("sticker"), press(page, "MAKE STICKER")]);

  await press(page, /^Share a photo,/);
  await press(page, "Meet or event");
  await type(page, "Search upcoming meets and events", "Lakeshore");
  await press(page, /^Share Lakeshore Concours/);
  await expect(page.getByTestId("sheet")).toBeHidden();
  await expect(page.getByText("Lakeshore Concours")).toBeVisible();

  const finger = await touch(page, page.getByRole("button", { name: "Hold to record a voice message" }));
  await expect(page.getByText("0:02", { exact: true })).toBeVisible();
  await Promise.all([stored("voice"), finger.lift()]);
  await expect(page.getByText("Delivered")).toBeVisible();
  await press(page, "You: Play voice message");
  await expect(page.getByRole("button", { name: "Pause voice message" })).toBeVisible();
});

test("a search jumps to an old message, and a new theme changes the open chat", async ({ page }) => {
  await page.goto(`/chat/${chatId("marit oskar")}`);
  await openTool(page, "Chat theme");
  await page.getByRole("radio", { name: "Bubble colour Sand" }).click();
  await press(page, "Save");
  await expect(page.getByText("Chat theme saved")).toBeVisible();
  await page.goBack();
  await expect(page.getByText("So we can tick off the sills.")).toHaveCSS("color", "rgb(26, 26, 26)");

  await openTool(page, "Search in chat");
  await type(page, "Search this chat", "any rust");
  const oldest = page
    .getByTestId("sheet")
    .getByText(/^Any rust under/)
    .last();
  const words = await oldest.innerText();
  await oldest.click();
  await expect(page.getByTestId("sheet")).toBeHidden();
  await expect(page.getByText(words)).toBeInViewport();
});

test.describe("a club's owner", () => {
  test.use({ as: "samira" });

  test("adds, renames and deletes a group", async ({ page }) => {
    async function manage(name: string) {
      await expect(page.getByTestId("sheet")).toBeHidden();
      await page.getByRole("button", { name, exact: true }).hover();
      await page.mouse.down();
      await expect(page.getByTestId("sheet")).toBeVisible();
      await page.mouse.up();
    }
    await page.goto(`/club-chats/${clubId("night-shift")}`);
    await press(page, "Add a group");
    await type(page, "Group name", "  Tyre   talk ");
    await press(page, "ADD GROUP");
    await manage("Tyre talk");
    await press(page, "Rename group");
    await type(page, "Group name", "Rubber");
    await press(page, "SAVE");
    await manage("Rubber");
    await press(page, "Delete group");
    await press(page, "Delete");
    await expect(page.getByRole("button", { name: "Rubber", exact: true })).toBeHidden();
  });
});
