import { inviteShopNote } from "@/meets/access/inviteRounds.rules";
import { INVITE_ERROR_WORDS } from "@/meets/access/invites.rules";
import { inviteToMeet } from "@/services/meets/access";
import { SubjectRow } from "../people/SubjectRow";
import type { InvitePayload, SheetProps } from "../useSendSheet";
import { InviteFrame } from "./InviteFrame";
import { useInvites } from "./useInvites";

const SIGN_IN = {
  words: "Invite people on Zentrova to join — they get a notification.",
  label: "Sign in to invite people",
};

export function InviteSheet({ payload: { meetId, title, image }, ...frame }: SheetProps<InvitePayload>) {
  const invites = useInvites({
    ...frame,
    invite: (userIds, options) => inviteToMeet(meetId, userIds, options),
    words: INVITE_ERROR_WORDS,
    lockedStatuses: ["alreadyGoing", "cantInvite", "notMember", "notFound", "self"],
  });
  return (
    <InviteFrame
      {...frame}
      invites={invites}
      title="Invite to join"
      subject={<SubjectRow kind="meet" title={title} image={image} line="They'll get a notification to join" />}
      signIn={SIGN_IN}
      shopNote={inviteShopNote}
      hint="Each person gets one notification per meet."
    />
  );
}
