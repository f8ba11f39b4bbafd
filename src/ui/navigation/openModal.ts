import { type Href, router } from "expo-router";
import { withoutWindows } from "../sheet/afterModalLeaves";

/**
 * Opens a screen that `shell/ScreenStack` presents as a modal. Whatever sheet or other window is up closes first: beside
 * one iOS may not present the screen, and elsewhere it would lie below.
 */
export const openModal = (route: Href, open = router.push) => void withoutWindows(() => open(route));

export const openSignIn = (params?: { reason?: string; email?: string }) =>
  openModal(params ? { pathname: "/login", params } : "/login");
