import { type Href, router } from "expo-router";

export function backOr(path: Href) {
  if (router.canGoBack()) router.back();
  else router.replace(path);
}

/** Closes every screen above the tabs; without any, opens the tabs. */
export function closeAllOrTabs() {
  if (router.canDismiss()) router.dismissAll();
  else router.replace("/(tabs)" as Href);
}
