// Random presses seldom get deep into the app, so a walk also opens the addresses that the phone check visits.
import type { Page } from "@playwright/test";
import { findAccount, signedInStorage } from "../backend/preview";
import type { World } from "../backend/world/world";
import { pathOf, routes } from "../phone/routes";
import { GUEST } from "../phone/visit";
import { reachable } from "./inPage";
import { lot, pick } from "./lots";
import { MEMBERS } from "./steps";

/** How often a screen is opened by just anybody, who may have no right to it. */
const STRANGERS = 0.3;

const patterns = routes
  .map(({ route }) => ({ route, pattern: new RegExp(`^${route.replace(/\[\w+\]/, "[^/]+")}$`) }))
  .sort((a, b) => Number(a.route.includes("[")) - Number(b.route.includes("[")));

export const routeOf = (path: string) => patterns.find(({ pattern }) => pattern.test(path))?.route;

/** Every route once. Seeds 1 to 3 (5 to 7, …) share an order and start a third of it apart, to cover it together. */
function planStops(world: World, seed: number) {
  const order = Math.floor(seed / 4);
  const stops = routes
    .toSorted((a, b) => lot(order, a.route) - lot(order, b.route))
    .map((screen) => {
      const visit = pick(screen.visits, seed, screen.route, "visit");
      const isStranger = lot(seed, screen.route, "stranger") < STRANGERS;
      const members = isStranger ? [...MEMBERS, GUEST] : (visit.as ?? ["marit"]);
      return { path: pathOf(screen, visit, world), member: pick(members, seed, screen.route, "member") };
    });
  const first = Math.floor((stops.length * ((seed % 4) - 1)) / 3);
  return [...stops.slice(first), ...stops.slice(0, first)];
}

/** Gives the browser a new session: the walk may have signed out, and the sign-in form may meet a fault. */
async function signIn(page: Page, world: World, member: string, { clear }: { clear: boolean }) {
  const account = findAccount(world, member);
  const entries = account ? await signedInStorage(world, account) : [];
  await page.evaluate(
    ({ entries, clear }) => {
      if (clear) localStorage.clear();
      for (const [key, value] of entries) localStorage.setItem(key, value);
    },
    { entries, clear: clear || !account },
  );
}

async function waitForControls(page: Page) {
  for (let time = 0; time < 20 && (await page.evaluate(reachable)).length < 3; time++) await page.waitForTimeout(150);
}

/** Returns a function that opens the next address. All are worked out first, since the walk deletes records. */
export function makeTour(page: Page, world: World, seed: number) {
  const stops = planStops(world, seed);
  let count = 0;
  let previous: string | undefined;
  return async () => {
    const { path, member } = stops[count++ % stops.length] as (typeof stops)[number];
    await signIn(page, world, member, { clear: member !== previous });
    previous = member;
    await page.goto(path);
    await waitForControls(page);
    return { path, member: member || "a guest" };
  };
}
