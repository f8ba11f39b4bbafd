import { share } from "@/platform/share";
import { meetShare } from "./items.rules";
import type { ShareRef } from "./shareRefs.rules";

export type SharePayload = { item?: ShareRef | null; url?: string | null; title?: string | null };

/** Until something can be sent to a chat, its link goes to other apps. */
async function open({ url, title }: SharePayload) {
  if (url) await share([title, url].filter(Boolean).join("\n"));
}

export type InvitePayload = { meetId: string; title: string; image?: string | null };

// Stand-in: until the invite sheet exists, the meet's link goes to other apps.
const invite = ({ meetId, title }: InvitePayload) => open({ ...meetShare({ id: meetId }), title });

export const useSendSheet = () => ({ open, invite });
