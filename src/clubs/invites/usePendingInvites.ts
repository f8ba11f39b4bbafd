import { FORMER_MEMBER_NAME } from "@/identity/standing.rules";
import { useMemberId } from "@/identity/useAuth";
import { retryMayHelp } from "@/lib/errors";
import { getClub } from "@/services/clubs/clubs";
import { listClubInvites, resendClubInvite, revokeClubInvite } from "@/services/clubs/invites";
import { useAction } from "@/ui/load/useAction";
import { useLoad } from "@/ui/load/useLoad";
import { useToast } from "@/ui/toast/useToast";
import type { PendingClubInvite } from "./inviteRecords.rules";
import { canInviteToClub } from "./invites.rules";

const FAILURE = "Something went wrong. Try again.";

export const inviteeName = ({ invitee }: PendingClubInvite) => invitee?.displayName || FORMER_MEMBER_NAME;

async function fetchInvites(clubId: string, me: string | undefined) {
  if (!me) return null;
  const asked = listClubInvites(clubId);
  asked.catch(() => {}); // The service rejects this request for members who may not see the invites
  const { club, membership } = await getClub(clubId);
  const mayInvite = canInviteToClub(club, membership, me);
  return { club, mayInvite, invites: mayInvite ? await asked : [], loadedAt: Date.now() };
}

/** A club's open invites. Each handles one action at a time. */
export function usePendingInvites(clubId: string) {
  const me = useMemberId();
  const toast = useToast();
  const load = useLoad(() => fetchInvites(clubId, me), [clubId, me]);
  const { run, isBusy } = useAction(load.refresh);

  const busyWith = ({ inviteeId }: PendingClubInvite) =>
    (["resend", "withdraw"] as const).find((action) => isBusy(`${action}/${inviteeId}`));

  function onError(message: string, error: unknown) {
    toast(message, "error");
    if (!retryMayHelp(error)) void load.refresh(); // Another leader may have changed it
  }

  const withdraw = (invite: PendingClubInvite) =>
    run(() => revokeClubInvite(clubId, invite.inviteeId), {
      key: `withdraw/${invite.inviteeId}`,
      failure: FAILURE,
      onError,
      onDone() {
        load.update(
          (held) =>
            held && { ...held, invites: held.invites.filter(({ inviteeId }) => inviteeId !== invite.inviteeId) },
        );
        toast(`Invite to ${inviteeName(invite)} withdrawn`);
      },
    });

  const resend = (invite: PendingClubInvite) =>
    run(() => resendClubInvite(clubId, invite.inviteeId), {
      key: `resend/${invite.inviteeId}`,
      failure: FAILURE,
      onError,
      onDone({ notified }) {
        if (notified) toast(`Invite resent to ${inviteeName(invite)}`);
        else toast("Invite renewed. Their notification didn’t go through, try again later.", "error");
        void load.refresh();
      },
    });

  return { me, load, busyWith, withdraw, resend };
}
