import type { Page } from "@playwright/test";
import { ROLES } from "../backend/world/people";
import { putFinger } from "../e2e/finger";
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

/** A page that is just changing has nothing to press. */
const look = (page: Page): Promise<Thing[]> => page.evaluate(reachable).catch(() => []);

/** Presses what has drawn the highest lot: so a thing more or less on the page seldom changes the walk. */
async function press(page: Page, things: Thing[], ...words: (string | number)[]) {
  const [thing] = things.toSorted((a, b) => lot(...words, b.name) - lot(...words, a.name));
  if (!thing) return;
  await page.touchscreen.tap(thing.x, thing.y);
  return thing;
}

const isField = ({ tag }: Thing) => tag === "INPUT" || tag === "TEXTAREA";
const finishes = ({ name }: Thing) => /^(post|send|save|publish|create|continue|sign|verify|delete|done)\b/i.test(name);

/** Fills in forms and finishes them more often than blind chance would. */
function choose(things: Thing[], chance: number) {
  const chosen = chance < 0.25 ? things.filter(isField) : chance < 0.35 ? things.filter(finishes) : [];
  return chosen.length ? chosen : things;
}

async function pressSomething(page: Page, seed: number, step: number) {
  const thing = await press(page, choose(await look(page), lot(seed, step, "choice")), seed, step);
  if (!thing) return "finds nothing to press";
  const twice = lot(seed, step, "twice") < 0.1;
  if (twice) await page.touchscreen.tap(thing.x, thing.y);
  if (!isField(thing)) return `presses “${thing.name}”${twice ? " twice" : ""}`;
  const text = pick(TEXTS, seed, step, "text");
  await page.keyboard.insertText(text);
  const enter = lot(seed, step, "enter") < 0.3;
  if (enter) await page.keyboard.press("Enter");
  return `types ${JSON.stringify(text)} into “${thing.name}”${enter ? " and presses Enter" : ""}`;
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

async function changeMember(page: Page, seed: number, step: number) {
  const member = pick(MEMBERS, seed, step, "member");
  await page.goto(`/login?email=${member}@example.org`);
  await page.getByLabel("Password").fill("demo", { timeout: 5000 });
  await page.getByRole("button", { name: "SIGN IN" }).click({ timeout: 5000 });
  return `signs in as ${member}`;
}

/** Every fourth seed is one long visit, in which memory may grow. The others load pages, and follow the tour. */
export const loadsPages = (seed: number) => seed % 4 !== 0;

/** One thing that a person does, chosen by lot; tells what it was. */
export function takeStep(page: Page, seed: number, step: number) {
  const chance = lot(seed, step, "kind");
  if (chance < 0.78) return pressSomething(page, seed, step);
  if (chance < 0.92) return scroll(page, seed, step);
  if (chance < 0.98 || !loadsPages(seed)) return goBack(page);
  return chance < 0.99 ? reload(page) : changeMember(page, seed, step);
}

/** The first steps of a new member ask for a city before they let go. */
const WAYS_OUT =
  /^(back|go back|go to the feed|close|cancel|dismiss|discard|leave|not now|maybe later|skip|browse|ok|done|continue|next|got it|save|sign in|already have|use my current location)\b/i;

/** A tall sheet covers all that one could press beside it, but not its grab bar. */
async function dragDown(page: Page) {
  const finger = await putFinger(page, { x: 195, y: 24 });
  await finger.moveTo({ x: 195, y: 424 });
  await finger.lift();
}

/** Looks for the tabs as a person would; tells how that went when they can't be reached. */
export async function findTabs(page: Page, seed: number, step: number) {
  const pressed: string[] = [];
  for (let time = 0; time < 60; time++) {
    const things = await look(page);
    if (things.some(({ name }) => name.startsWith("Home"))) return;
    const waysOut = things.filter(({ name }) => WAYS_OUT.test(name));
    const thing = await press(page, waysOut, seed, step, time);
    if (thing) pressed.push(thing.name);
    else if (time % 2) await dragDown(page);
    else await page.mouse.wheel(0, time % 4 ? 2000 : -700); // the tab bar comes back on the way up
    await page.waitForTimeout(500);
  }
  return `No way back to the tabs from ${new URL(page.url()).pathname}, pressing ${pressed.join(", ") || "nothing"}`;
}
