import { writeFile } from "node:fs/promises";
import type { Browser, Page } from "@playwright/test";
import { preview } from "../backend/preview";
import { REPORTS } from "../scripts/folders.mjs";
import { spoilServices } from "./faults";
import { shortenLimits, watchWaiting, watchWords } from "./inPage";
import { pick } from "./lots";
import { findTabs, loadsPages, MEMBERS, takeStep } from "./steps";
import { makeTour, routeOf } from "./tour";

const REMEMBERED = 25;
const STEPS_BETWEEN_STOPS = 20;
const STEPS_BETWEEN_LOOKS = 60;
/** What pages, pictures and lists that one has seen may keep; beyond that something is never let go. */
const MAX_GROWTH_MB = 60;

const isLoadFailure = (words: string) => words.startsWith("Failed to load resource");
/** In a browser expo-audio drops the promise of `play()`, which a quick pause rejects. The app can't catch it. */
const isInterruptedPlay = (words: string) => words.startsWith("The play() request was interrupted");

/** Hears what goes wrong in the page, and sees to what lies outside it. */
function listen(page: Page, find: (what: string) => void) {
  page.on("pageerror", ({ stack, message }) => {
    if (!isInterruptedPlay(message)) find(`Page error: ${stack || message}`);
  });
  page.on("console", (line) => {
    if (line.type() === "error" && !isLoadFailure(line.text())) find(`Console error: ${line.text()}`);
  });
  page.on("crash", () => find("The page crashed"));
  page.on("filechooser", (chooser) => chooser.setFiles("backend/pictures/amber-front.jpg").catch(() => {}));
  page.on("popup", (popup) => popup.close().catch(() => {}));
}

/** Tells how many megabytes the page's objects hold once all garbage is gone. */
async function measure(page: Page) {
  const devtools = await page.context().newCDPSession(page);
  return async () => {
    await devtools.send("HeapProfiler.collectGarbage");
    const { usedSize } = await devtools.send("Runtime.getHeapUsage");
    return Math.round(usedSize / 2 ** 20);
  };
}

/** A long walk seldom goes the same way twice: what the page looked like is often all there is to go by. */
async function keepEvidence(page: Page, path: string) {
  await page.screenshot({ path: `${path}.png` });
  await writeFile(`${path}.html`, await page.content());
  return `see ${path}.png and .html`;
}

type Options = { seed: number; minutes: number; report: (finding: string) => void };

/** A member who uses the app without aim, until the time is up. Each finding is reported once, with the way to it. */
export async function wander(browser: Browser, { seed, minutes, report }: Options) {
  const as = pick(MEMBERS, seed, "first");
  const { url, world, stop } = await preview({ as });
  const context = await browser.newContext({
    baseURL: url,
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    permissions: ["geolocation"],
    geolocation: { latitude: 43.65, longitude: -79.38 },
  });
  const way: string[] = [`opens the app as ${as}`];
  const found = new Set<string>();
  const screens = new Set<string>();
  const members = new Set([as]);
  let step = 0;
  let failed = 0;

  const note = (words: string) => {
    way.push(words);
    if (way.length > REMEMBERED) way.shift();
  };
  const reports: Promise<void>[] = [];
  const find = (what: string) => {
    const kind = what.replace(/\d+/g, "0").slice(0, 200);
    if (found.has(kind)) return;
    found.add(kind);
    const finding = `${what}\n    seed ${seed}, step ${step}:\n      ${way.join("\n      ")}`;
    const evidence = keepEvidence(page, `${REPORTS}/wander/${seed}-${found.size}`).catch(() => "the page is gone");
    reports.push(evidence.then((where) => report(`${finding}\n    ${where}`)));
  };

  await context.addInitScript("globalThis.__name = (made) => made"); // the loader names functions with it
  await context.addInitScript(shortenLimits);
  await context.addInitScript(watchWaiting);
  await context.addInitScript(watchWords);
  await context.route(
    ({ origin }) => origin !== url,
    (route) => route.fulfill({ status: 204 }),
  );
  const page = await context.newPage();
  await spoilServices(page, seed, note);
  listen(page, find);
  page.on("domcontentloaded", () => {
    const isInside = page.url().startsWith(`${url}/`) && page.url() !== `${url}/`;
    if (isInside && !loadsPages(seed)) find(`The app began anew at ${page.url()}`);
  });
  const memory = await measure(page);

  const nextStop = makeTour(page, world, seed);
  async function act() {
    if (!loadsPages(seed) || step % STEPS_BETWEEN_STOPS !== 1) return takeStep(page, seed, step);
    const { path, member } = await nextStop();
    members.add(member);
    return `opens ${path} as ${member}`;
  }

  await page.goto("/");
  const end = Date.now() + minutes * 60_000;
  let settled = 0;
  for (step = 1; Date.now() < end; step++) {
    await act().then(note, ({ message }) => {
      failed++;
      note(`can't: ${message.split("\n", 1)[0]}`);
    });
    if (!page.url().startsWith(url)) {
      note("has left the app by the browser's history, and opens it again");
      await page.goto("/");
    }
    const route = routeOf(new URL(page.url()).pathname);
    if (route) screens.add(route);
    await page.waitForTimeout(pick([0, 50, 200, 800], seed, step, "pause"));
    if (step % STEPS_BETWEEN_LOOKS) continue;
    const lost = await findTabs(page, seed, step);
    if (lost) {
      find(lost);
      await Promise.all(reports);
      await page.goto("/");
    }
    const size = await memory();
    settled ||= size;
    if (size > settled + MAX_GROWTH_MB) find(`Memory grew from ${settled} to ${size} MB`);
  }
  const size = await memory();
  await Promise.all(reports);
  await context.close();
  stop();
  return { steps: step, failed, screens, members, memory: `${settled} → ${size} MB` };
}
