import { isLaunchUrlForgotten } from "@/platform/links";
import { resumePayment } from "@/platform/payments";
import { isAuthRedirectLink, redirectSystemLink } from "./webPaths.rules";

type SystemLink = { path: string; initial: boolean };

/** Where a bank's confirmation page returns to. */
const PAYMENT_RETURN = /^zentrova:\/\/safepay(?:[/?#]|$)/i;

/** What the router opens for a link from the system; "" opens nothing. */
export function redirectSystemPath({ path, initial }: SystemLink) {
  try {
    if (initial && isLaunchUrlForgotten()) return "/";
    // The sign-in that waits for this link reads it by itself.
    if (isAuthRedirectLink(path)) return initial ? "/" : "";
    if (PAYMENT_RETURN.test(path)) {
      resumePayment(path);
      return initial ? "/" : "";
    }
    return redirectSystemLink(path);
  } catch {
    return path;
  }
}
