import { type Href, router } from "expo-router";

export function backOr(path: Href) {
  if (router.canGoBack()) router.back();
  else router.replace(path);
}

/** Closes a modal screen before it opens another: on iOS, that would be a sheet over it. */
export function leaveFor(open: () => void) {
  backOr("/(tabs)" as Href);
  setTimeout(open);
}

/** With the `id`, the page asks for what they made without waiting for their name to be looked up. */
export const openMember = (username: string, id?: string | null) =>
  router.push({ pathname: "/member/[username]", params: id ? { username, id } : { username } });

/** What a press on someone does: nothing for whoever has no page. */
export const memberOpener = (username: string | null | undefined, id?: string | null) =>
  username ? () => openMember(username, id) : undefined;

/**
 * Shows a tab and closes the screens above it. A push or replace from one of those would put a second set of tabs over
 * the first.
 */
export function openTab(tab: Href) {
  router.dismissTo(tab);
  // Between tabs there is nothing to dismiss.
  router.navigate(tab);
}

const TAB_PATH = /^\/(\(tabs\)\/?)?(market|builds|chats|meets|profile)?$/;

/** Opens a link's target, which may be a tab. */
export function openRoute(route: Href) {
  if (TAB_PATH.test(typeof route === "string" ? route : route.pathname)) openTab(route);
  else router.push(route);
}

/** Closes every screen above the tabs; without any, opens the tabs. */
export function closeAllOrTabs() {
  if (router.canDismiss()) router.dismissAll();
  else router.replace("/(tabs)" as Href);
}
