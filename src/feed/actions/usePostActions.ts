import { useAuth } from "@/identity/useAuth";
import { confirmBlock } from "@/members/reports/confirmBlock";
import { share } from "@/platform/share";
import { asThisMember } from "@/services/request";
import { toggleHidden } from "@/services/users/interactions";
import { pressSave, useSaved } from "@/services/users/saves";
import { myRefCode } from "@/sharing/refCode";
import type { ShareRef } from "@/sharing/shareRefs.rules";
import { useSendSheet } from "@/sharing/useSendSheet";
import { withRef } from "@/sharing/webLinks.rules";
import { confirmed, destructive } from "@/ui/dialog/confirmed";
import { afterModalLeaves } from "@/ui/sheet/afterModalLeaves";
import { useToast } from "@/ui/toast/useToast";
import type { PostActionsTarget } from "../feed.rules";
import { deleteWords, ownerNameOf, removeWords } from "./postActions.rules";

type Target = PostActionsTarget<ShareRef>;

export type PostActionsHost = {
  onClose: () => void;
  onEdit: (target: Target) => void;
  onDelete: (target: Target) => void;
  onReport: (target: Target) => void;
  onRemove?: (target: Target) => void;
  onHidden?: (contentId: string) => void;
};

/** The handlers of the sheet's rows. Actions that depend on the kind of content are passed in by the screen. */
export function usePostActions(target: Target, host: PostActionsHost) {
  const { user, signedIn } = useAuth();
  const toast = useToast();
  const sendSheet = useSendSheet();
  const { contentType, contentId, contentOwnerId, shareUrl, sendItem } = target;
  const title = target.shareTitle?.trim();
  const { saved } = useSaved(contentType, contentId, target.saved);

  async function save() {
    host.onClose();
    if (!signedIn) return toast("Sign in to save posts");
    await pressSave(contentType, contentId, !saved).then(
      (done) => done && toast(saved ? "Removed from saved" : "Saved"),
      () => toast("Couldn't save that just now", "error"),
    );
  }

  async function hide() {
    host.onClose();
    if (!signedIn) return toast("Sign in to hide posts");
    const signal = asThisMember();
    const flip = () => toggleHidden(contentType, contentId, signal);
    // The request toggles: a post that was already hidden gets visible again, and must be hidden a second time.
    const hidden = await flip()
      .then((now) => now || flip())
      .catch(() => false);
    if (!hidden) return toast("Couldn't hide that just now", "error");
    host.onHidden?.(contentId);
    toast("Hidden — it stays hidden on all your devices");
  }

  async function shareOutside() {
    if (!shareUrl) return;
    host.onClose();
    const [code] = await Promise.all([myRefCode(user?.sub), afterModalLeaves()]);
    const answer = await share(`${title ? `${title} on` : "On"} Zentrova\n${withRef(shareUrl, code)}`);
    if (answer === "copied") toast("Link copied");
  }

  async function sendInApp() {
    if (!sendItem || !shareUrl) return;
    host.onClose();
    await afterModalLeaves();
    sendSheet.open({ item: sendItem, url: shareUrl, title: title || "A post on Zentrova" });
  }

  /** Closes the sheet before an action that opens another window or page. */
  async function leaveFor(next: (target: Target) => void) {
    host.onClose();
    await afterModalLeaves();
    next(target);
  }

  async function confirmDelete() {
    const { title, text } = deleteWords(target);
    if (!(await confirmed(title, text, destructive("Delete")))) return;
    host.onClose();
    host.onDelete(target);
  }

  async function confirmRemove() {
    const { title, text } = removeWords(target);
    if (!(await confirmed(title, text, destructive("Remove")))) return;
    host.onClose();
    host.onRemove?.(target);
  }

  async function block() {
    const name = ownerNameOf(target);
    if (!contentOwnerId || !(await confirmBlock(contentOwnerId, name))) return;
    host.onClose();
    toast(`${name} is blocked`);
  }

  return {
    saved,
    isOwner: signedIn && !!contentOwnerId && contentOwnerId === user?.sub,
    save,
    hide,
    shareOutside,
    sendInApp,
    edit: () => leaveFor(host.onEdit),
    report: () => leaveFor(host.onReport),
    confirmDelete,
    confirmRemove,
    block,
  };
}
