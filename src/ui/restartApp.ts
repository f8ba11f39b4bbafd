import { restart } from "@/platform/codeUpdates";
import { forgetLaunchUrl } from "@/platform/links";
import { withoutWindows } from "./sheet/afterModalLeaves";
import { C } from "./theme";

/** Restarts the app on the member's request. It opens on Home, and not with the link that launched it before. */
export async function restartApp({ colour = C.page, logo }: { colour?: string; logo?: number } = {}) {
  await withoutWindows(() => {}); // on iOS, an open window would stay above the restarted app
  forgetLaunchUrl();
  await restart(colour, logo);
}
