import { restart } from "@/platform/codeUpdates";
import { forgetLaunchUrl } from "@/platform/links";
import { withoutWindows } from "./sheet/afterModalLeaves";
import { C } from "./theme";

/** For a restart that the member asked for: it begins on Home, and not with the link that once opened the app. */
export async function restartApp({ colour = C.page, logo }: { colour?: string; logo?: number } = {}) {
  await withoutWindows(() => {}); // on an iPhone, one that is up would stay over the new app for good
  forgetLaunchUrl();
  await restart(colour, logo);
}
