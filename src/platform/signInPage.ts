import { createURL } from "expo-linking";
import { openAuthSessionAsync } from "expo-web-browser";

/** Where a provider's sign-in page returns to. */
export const returnAddress = () => createURL("oauth", { scheme: "zentrova" });

/** Whether this build can be returned to: one that runs inside another app has no addresses of its own. */
export const canReturn = () => returnAddress().startsWith("zentrova:");

/**
 * Opens a provider's sign-in page, and resolves with the address that it returned to, or with null when the member
 * closed it. `ephemeral`: it knows nothing of who is signed in in the phone's browser.
 */
export async function openSignInPage(url: string, ephemeral: boolean) {
  const result = await openAuthSessionAsync(url, returnAddress(), { preferEphemeralSession: ephemeral });
  if (result.type === "success") return result.url;
  if (result.type === "locked") throw new Error("another page is still open");
  return null;
}
