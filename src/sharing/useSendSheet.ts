import { share } from "@/platform/share";
import type { ShareRef } from "./shareCards.rules";

export type SharePayload = { item?: ShareRef | null; url?: string | null; title?: string | null };

/** Until something can be sent to a chat, its link goes to other apps. */
async function open({ url, title }: SharePayload) {
  if (url) await share([title, url].filter(Boolean).join("\n"));
}

export const useSendSheet = () => ({ open });
