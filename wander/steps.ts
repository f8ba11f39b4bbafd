import type { Page } from "@playwright/test";
import { ROLES } from "../backend/world/people";
import { reachable, type Thing } from "./inPage";
import { lot, pick } from "./lots";

export const MEMBERS = Object.keys(ROLES);

const TEXTS = [
  "demo",
  "Toronto",
  "marit",
  "@mar",
  "Anyone else running 18s on stock springs? 🚗💨",
  "https://zentrova.example/member/marit",
  " ",
  "<b>bold</b> & 'quoted' \\ %20",
  "Two lines\nand a very long word: Donaudampfschifffahrtsgesellschaftskapitän",
  "123456",
  "👩‍🔧".repeat(40),
];

const PLACES = [
  "/accounts",
  "/blocked",
  "/composer",
  "/connections/marit",
  "/edit-profile",
  "/forgot",
  "/forums",
  "/home-area",
  "/member/samira",
  "/onboarding",
  "/profile",
  "/referrals",
  "/saved",
  "/signup",
  "/welcome-back",
  "/nowhere",
];

/** A page that is just changing has nothing to press. */
const look = (page: Page): Promise<Thing[]> => page.evaluate(reachable).catch(() => []);

/** Presses what has drawn the highest lot: so a thing more or less on the page seldom changes the walk. */
async function press(page: Page, things: Thing[], ...words: (string | number)[]) {
  const [thing] = things.toSorted((a, b) => lot(...words, b.name) - lot(...words, a.name));
  if (!thing) return;
  await page.touchscreen.tap(thing.x, thing.y);
  return thing;
}

const isButton = ({ tag }: Thing) => !["INPUT", "TEXTAREA"].includes(tag);

async function pressSomething(page: Page, seed: number, step: number) {
  const thing = await press(page, await look(page), seed, step);
  if (!thing) return "finds nothing to press";
  const twice = lot(seed, step, "twice") < 0.1;
  if (twice) await page.touchscreen.tap(thing.x, thing.y);
  if (isButton(thing)) return `presses “${thing.name}”${twice ? " twice" : ""}`;
  const text = pick(TEXTS, seed, step, "text");
  await page.keyboard.insertText(text);
  const typed = `types ${JSON.stringify(text)} into “${thing.name}”`;
  const way = lot(seed, step, "send");
  if (way < 0.2) {
    await page.keyboard.press("Enter");
    return `${typed}, presses Enter`;
  }
  if (way < 0.5) return typed;
  const after = await look(page);
  const button = after.slice(after.findIndex(({ name }) => name === thing.name) + 1).find(isButton);
  if (button) await page.touchscreen.tap(button.x, button.y);
  return `${typed}, presses “${button?.name}”`;
}

async function scroll(page: Page, seed: number, step: number) {
  const far = Math.round((lot(seed, step, "far") - 0.3) * 3000);
  await page.mouse.move(195, 500);
  await page.mouse.wheel(0, far);
  return `scrolls by ${far}`;
}

async function goBack(page: Page) {
  await page.evaluate(() => navigation.canGoBack && history.back()); // the first page is the start of it all
  return "goes back";
}

async function reload(page: Page) {
  await page.reload();
  return "reloads";
}

async function followLink(page: Page, seed: number, step: number) {
  const place = pick(PLACES, seed, step, "place");
  await page.goto(place);
  return `opens ${place}`;
}

async function changeMember(page: Page, seed: number, step: number) {
  const member = pick(MEMBERS, seed, step, "member");
  await page.goto(`/login?email=${member}@example.org`);
  await page.getByLabel("Password").fill("demo", { timeout: 5000 });
  await page.getByRole("button", { name: "SIGN IN" }).click({ timeout: 5000 });
  return `signs in as ${member}`;
}

/** One thing that a person does, chosen by lot; tells what it was. With an even seed the page is never loaded anew. */
export function takeStep(page: Page, seed: number, step: number) {
  const chance = lot(seed, step, "kind");
  if (chance < 0.78) return pressSomething(page, seed, step);
  if (chance < 0.92) return scroll(page, seed, step);
  if (chance < 0.97 || seed % 2 === 0) return goBack(page);
  if (chance < 0.98) return reload(page);
  return chance < 0.99 ? followLink(page, seed, step) : changeMember(page, seed, step);
}

const WAYS_OUT =
  /^(back|close|cancel|dismiss|discard|leave|not now|maybe later|skip|browse|ok|done|continue|next|got it)\b/i;

/** Looks for the tabs as a person would; tells how that went when they can't be reached. */
export async function findTabs(page: Page, seed: number, step: number) {
  const pressed: string[] = [];
  const deadline = Date.now() + 40_000;
  while (Date.now() < deadline) {
    const things = await look(page);
    if (things.some(({ name }) => name.startsWith("Home"))) return;
    const thing = await press(
      page,
      things.filter(({ name }) => WAYS_OUT.test(name)),
      seed,
      step,
      pressed.length,
    );
    if (thing) pressed.push(thing.name);
    await page.waitForTimeout(500);
  }
  return `No way back to the tabs from ${new URL(page.url()).pathname}, pressing ${pressed.join(", ") || "nothing"}`;
}
