import * as Linking from "expo-linking";
import { isIos } from "./device";

/**
 * Opens a link outside the app, and resolves to whether that worked. The caller must check that the link may be opened.
 */
export const openUrl = (url: string) =>
  Linking.openURL(url).then(
    () => true,
    () => false,
  );

/** The link that launched the app, unless `forgetLaunchUrl` was called. */
export async function launchUrl() {
  const latest = Linking.getLinkingURL();
  // On Android `getLinkingURL` may return the link of an earlier launch. On iOS `getInitialURL` returns null.
  return latest && !isIos ? Linking.getInitialURL() : latest;
}

/** Without this, the system keeps the launch link until the app ends, even when its code restarts. */
export const forgetLaunchUrl = () => Linking.clearInitialURL();
export const isLaunchUrlForgotten = () => !Linking.getLinkingURL();
