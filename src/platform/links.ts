import * as Linking from "expo-linking";
import { isIos } from "./device";

/** Opens a link outside the app, and tells whether something took it. Check first whether it may be opened. */
export const openUrl = (url: string) =>
  Linking.openURL(url).then(
    () => true,
    () => false,
  );

/** The link that started the app, unless it was forgotten. */
export async function launchUrl() {
  const latest = Linking.getLinkingURL();
  // Android may still hold the link of an earlier start there, an iPhone answers the other question with null.
  return latest && !isIos ? Linking.getInitialURL() : latest;
}

/** The system keeps that link for as long as the app runs, also when its code starts anew. */
export const forgetLaunchUrl = () => Linking.clearInitialURL();
export const isLaunchUrlForgotten = () => !Linking.getLinkingURL();
