import type { Page } from "@playwright/test";
import { lot, pick } from "./lots";

const FAULTS = ["slow", "slow", "slow", "fail", "fail", "429", "lost", "done but lost", "never answers"];
/** What moves money or can't be undone is waited for without a limit, and pictures are the browser's own requests. */
const UNLIMITED = /^POST .*\/(payments\/|bookings$)|^DELETE .*\/me\/account$|\/pictures\//;
/** How many of the requests go wrong, a minute at a time: mostly some, at times none, at times most. */
const WEATHER = [0, 0.1, 0.1, 0.2, 0.7];

/** Lets the local services be slow and fail, and loses questions and answers on the way. */
export function spoilServices(page: Page, seed: number, note: (words: string) => void) {
  const asked = new Map<string, number>();
  const began = Date.now();
  return page.route("**/services/**", async (route) => {
    const request = route.request();
    const what = `${request.method()} ${new URL(request.url()).pathname}`;
    const time = (asked.get(what) ?? 0) + 1;
    asked.set(what, time);
    const minute = Math.floor((Date.now() - began) / 60_000);
    if (lot(seed, what, time) >= pick(WEATHER, seed, "weather", minute)) return route.fallback();
    const drawn = pick(FAULTS, seed, "fault", what, time);
    const fault = drawn === "never answers" && UNLIMITED.test(what) ? "lost" : drawn;
    if (!/pictures|analytics/.test(what)) note(`  ${what}: ${fault}`);
    if (fault === "never answers") return;
    if (fault === "done but lost") await route.fetch().catch(() => {});
    if (fault.endsWith("lost")) return route.abort();
    await route.continue({ headers: { ...request.headers(), "x-local-fault": fault } });
  });
}
