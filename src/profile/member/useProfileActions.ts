import { confirmBlock, confirmUnblock } from "@/members/reports/confirmBlock";
import { copy } from "@/platform/clipboard";
import { tap } from "@/platform/haptics";
import type { Member } from "@/services/users/members";
import { openSignIn } from "@/ui/navigation/openModal";
import { afterModalLeaves } from "@/ui/sheet/afterModalLeaves";
import { useToast } from "@/ui/toast/useToast";
import { useShareProfile } from "../useShareProfile";

export type ProfileActionsProps = {
  onClose: () => void;
  target: Member;
  /** The member's name as the sheet shows it. */
  name: string;
  signedIn: boolean;
  /** Undefined until it is loaded. */
  blocked: boolean | undefined;
  onReport: () => void;
};

export function useProfileActions(props: ProfileActionsProps) {
  const { onClose, target, name, signedIn, blocked, onReport } = props;
  const { link, canSend, send, shareOutside } = useShareProfile(target, false);
  const toast = useToast();

  return {
    link,
    canSend,
    async sendInApp() {
      tap();
      onClose();
      await afterModalLeaves();
      send(target.displayName || name);
    },
    async doShare() {
      tap();
      onClose();
      await afterModalLeaves();
      await shareOutside();
    },
    async copyLink() {
      tap();
      if (!link || !(await copy(link))) return toast("Couldn't copy the link", "error");
      onClose();
      toast("Link copied");
    },
    async changeBlock() {
      if (!signedIn) {
        tap();
        return openSignIn();
      }
      const done = await (blocked ? confirmUnblock : confirmBlock)(target.id, name);
      if (!done) return;
      onClose();
      toast(`${name} is ${blocked ? "unblocked" : "blocked"}`);
    },
    async report() {
      tap();
      if (!signedIn) return openSignIn();
      onClose();
      await afterModalLeaves();
      onReport();
    },
  };
}
