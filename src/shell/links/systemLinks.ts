import { isLaunchUrlForgotten } from "@/platform/links";
import { resumePayment } from "@/platform/payments";
import { isAuthRedirectLink, redirectSystemLink } from "./webPaths.rules";

type SystemLink = { path: string; initial: boolean };

/** The address to which a bank's confirmation page returns. */
const PAYMENT_RETURN = /^zentrova:\/\/safepay(?:[/?#]|$)/i;

/** The path that the router opens for a link from the system; "" opens nothing. */
export function redirectSystemPath({ path, initial }: SystemLink) {
  try {
    if (initial && isLaunchUrlForgotten()) return "/";
    // The running sign-in reads this link itself.
    if (isAuthRedirectLink(path)) return initial ? "/" : "";
    if (PAYMENT_RETURN.test(path)) {
      resumePayment(path);
      return initial ? "/" : "";
    }
    return redirectSystemLink(path);
  } catch {
    return "/"; // an unchecked link could open the public live map, for example
  }
}
