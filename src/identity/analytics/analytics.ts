import type { Raw } from "@/lib/read";
import type { EventName, EventProps } from "./events.rules";
import { fpAwaitingConsent, fpConsent, fpScreen, fpTrack, fpUser } from "./firstParty";
import { onceFilter } from "./onceFilter";
import { productAnalytics } from "./product";
import type { UserMode } from "./productCore";
import { screenNameFromSegments } from "./properties.rules";

// Events go to the product's own collector, and to an outside service if one is configured.

export function track<Name extends EventName>(name: Name, props: EventProps<Name> = {}) {
  productAnalytics.track(name, props);
  fpTrack(name, props);
}

const isFirst = onceFilter();

/** Like `track`, but only once per key until the app restarts. */
export function trackOnce<Name extends EventName>(key: string, name: Name, props: EventProps<Name> = {}) {
  productAnalytics.trackOnce(key, name, props);
  if (isFirst(`${name}:${key}`)) fpTrack(name, props);
}

/** Each `path` counts as a view of its own, though only the route's name is sent. */
export function trackScreen(segments: readonly string[], path?: string) {
  productAnalytics.screen(segments, path);
  fpScreen(screenNameFromSegments(segments), path);
}

export function analyticsUser(sub: string | null, mode: UserMode) {
  productAnalytics.setUser(sub, mode);
  fpUser(sub);
}

export function analyticsConsent(sub: string, granted: boolean, person: Raw) {
  productAnalytics.setConsent(sub, granted, person);
  fpConsent(sub, granted);
}

/** The member whose sharing choice isn't known yet. */
export const analyticsAwaitingConsent = () => productAnalytics.awaitingConsent() ?? fpAwaitingConsent();
export const analyticsIsEnabled = () => productAnalytics.enabled;

export { flushOnBackground } from "./product";
