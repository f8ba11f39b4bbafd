import { share } from "@/platform/share";
import { sharePayload } from "./profileShare.rules";
import { myRefCode } from "./refCode";
import { outsideShareUrl } from "./webLinks.rules";

export type OutsideItem = { kind?: string | null; url: string; externalUrl?: string | null; title?: string | null };

export const outsideLink = async (item: OutsideItem, sub: string | null | undefined) =>
  outsideShareUrl(item, await myRefCode(sub));

/**
 * Opens the system's share sheet, and resolves to whether the member shared the item. Without a share sheet, the link
 * is copied.
 */
export async function shareToOtherApps(item: OutsideItem, sub: string | null | undefined, onCopied?: () => void) {
  const title = item.title?.trim();
  const message = title ? `${title} on Zentrova` : "On Zentrova";
  const content = sharePayload({ message, url: await outsideLink(item, sub) }, "android");
  const outcome = await share(content.message);
  if (outcome === "copied") onCopied?.();
  return outcome === "shared";
}
