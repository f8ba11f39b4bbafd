import type { Page } from "@playwright/test";
import { buildId } from "../backend/world/garage/garage";
import { meetId } from "../backend/world/meets/plan";
import { expect, press, test, type } from "./journey";

test.use({ as: "marit" });

const pick = (page: Page, name: RegExp) => page.getByRole("checkbox", { name }).click();

test("a build is sent to two members with a note, and only the failed one is retried", async ({ page }) => {
  const sends: { targets: object[]; note: string; clientShareId: string }[] = [];
  await page.route("**/messages/share", async (route) => {
    const send = route.request().postDataJSON();
    if (sends.push(send) > 1) return route.fallback();
    await route.fallback({ postData: { ...send, targets: send.targets.slice(0, 1) } });
  });
  await page.goto(`/build/${buildId("cobalt")}`);
  await press(page, "Share this build");
  await pick(page, /^Chidi Okafor/);
  await type(page, "Search people", "theo");
  await pick(page, /^Theo/);
  await type(page, "Add a note (optional)", "New wheels!");
  await press(page, "Send to 2");
  await expect(page.getByText("Sent to Chidi Okafor.")).toBeVisible();
  await expect(page.getByText(/^Couldn't send to @theo/).last()).toBeVisible();

  await press(page, "Retry to 1");
  await expect(page.getByText("Sent to 2 chats")).toBeVisible();
  expect(sends[1]).toMatchObject({ ...sends[0], note: "New wheels!", targets: [{ username: "theo" }] });
});

test("a member is invited to a meet", async ({ page }) => {
  await page.goto(`/meet/${meetId("Tuesday Tech Nights")}`);
  await press(page, "Invite people to join");
  await type(page, "Search people", "maeve");
  await pick(page, /^Maeve/);
  await press(page, "Invite (1)");
  await expect(page.getByText(/^Invited Maeve/)).toBeVisible();
  await expect(page.getByText("Invite to join")).toBeHidden();
});

test("a search opens a member, a meet and a build, and is remembered", async ({ page }) => {
  await page.goto("/");
  await press(page, "Search");
  for (const [words, hit, address] of [
    ["@chidi", /^Chidi Okafor/, /\/member\/chidi/],
    ["dyno day", /^Dyno Day/, /\/meet\//],
    ["focus rs", /@marit$/, /\/build\//],
  ] as const) {
    await type(page, "Search Zentrova", words);
    await page.getByRole("link", { name: hit }).first().click();
    await expect(page).toHaveURL(address);
    await page.goBack();
  }
  await press(page, "Clear search");
  await press(page, "Remove focus rs from recent searches");
  await press(page, "dyno day");
  await expect(page.getByRole("link", { name: /^Dyno Day/ }).first()).toBeVisible();
});
