import { type Href, router } from "expo-router";
import { withoutWindows } from "../sheet/afterModalLeaves";

/**
 * Opens a screen that `shell/ScreenStack` presents as a modal. Open sheets and other windows are closed first: iOS may
 * refuse to present the screen beside them, and on other platforms it would open below them.
 */
export const openModal = (route: Href, open = router.push) => void withoutWindows(() => open(route));

export const openSignIn = (params?: { reason?: string; email?: string }) =>
  openModal(params ? { pathname: "/login", params } : "/login");
