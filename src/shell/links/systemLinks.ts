import { isAuthRedirectLink, redirectSystemLink } from "./webPaths.rules";

type SystemLink = { path: string; initial: boolean };

/** What the router opens for a link from the system; "" opens nothing. */
export function redirectSystemPath({ path, initial }: SystemLink) {
  try {
    // The sign-in that waits for this link reads it by itself.
    if (isAuthRedirectLink(path)) return initial ? "/" : "";
    return redirectSystemLink(path);
  } catch {
    return path;
  }
}
