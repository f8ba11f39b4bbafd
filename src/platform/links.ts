import * as Linking from "expo-linking";

/** Opens a link outside the app, and tells whether something took it. Check first whether it may be opened. */
export const openUrl = (url: string) =>
  Linking.openURL(url).then(
    () => true,
    () => false,
  );

/** The link that started the app, if one did. */
export const launchUrl = () => Linking.getInitialURL();
