import * as WebBrowser from "expo-web-browser";

/** Opens a page inside the app. Check first whether it may be opened. */
export const openPage = (url: string) =>
  WebBrowser.openBrowserAsync(url).then(
    () => true,
    () => false,
  );
