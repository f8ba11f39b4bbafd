import { share } from "@/platform/share";
import type { Member } from "@/services/users/members";
import { profileSend, profileShare, sharePayload } from "@/sharing/profileShare.rules";
import { useSendSheet } from "@/sharing/useSendSheet";
import { useToast } from "@/ui/toast/useToast";

/** The ways to share a profile. Without a username it can't be shared. */
export function useShareProfile(member: Member | null, self: boolean) {
  const sheet = useSendSheet();
  const toast = useToast();
  const outside = member && profileShare(member, self);
  const { item, url } = profileSend(member);
  const canSend = !!item && !!url;

  async function shareOutside() {
    if (outside && (await share(sharePayload(outside, "android").message)) === "copied") toast("Link copied");
  }

  return {
    link: outside?.url ?? null,
    canSend,
    shareOutside,
    send: (title: string) => void (canSend ? sheet.open({ item, url, title }) : shareOutside()),
  };
}
