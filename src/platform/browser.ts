import * as WebBrowser from "expo-web-browser";
import { onForeground } from "./appState";
import { isIos } from "./device";

/** Opens a page inside the app. Check first whether it may be opened. */
export const openPage = (url: string) =>
  WebBrowser.openBrowserAsync(url).then(
    () => true,
    () => false,
  );

/**
 * Opens a payment page and resolves once the member is back from it. Call it within the press: `getUrl` makes the
 * request, checks the address and returns it, or null when there is nothing to open. What it throws is passed on.
 */
export async function openAndWait(getUrl: () => Promise<string | null>): Promise<"closed" | "skipped" | "failed"> {
  const url = await getUrl();
  if (!url) return "skipped";
  if (isIos) return (await openPage(url)) ? "closed" : "failed";

  // Android resolves as the page opens, and the app may have left the foreground by then: listen first.
  return new Promise((resolve) => {
    const stop = onForeground(() => end("closed"));
    function end(outcome: "closed" | "failed") {
      stop();
      resolve(outcome);
    }
    void openPage(url).then((opened) => opened || end("failed"));
  });
}
