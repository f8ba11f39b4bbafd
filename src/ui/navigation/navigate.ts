import { type Href, router } from "expo-router";

export function backOr(path: Href) {
  if (router.canGoBack()) router.back();
  else router.replace(path);
}

export const openMember = (username: string) => router.push({ pathname: "/member/[username]", params: { username } });

/** What a press on someone does: nothing for whoever has no page. */
export const memberOpener = (username: string | null | undefined) =>
  username ? () => openMember(username) : undefined;

/** Closes every screen above the tabs; without any, opens the tabs. */
export function closeAllOrTabs() {
  if (router.canDismiss()) router.dismissAll();
  else router.replace("/(tabs)" as Href);
}
