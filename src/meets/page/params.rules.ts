import { type Raw, readId, text } from "@/lib/read";
import { inviteTokenOf, shareGrantParam } from "../access/access.rules";

export const readMeetParams = ({ id, knownTitle, ref, from, invite, openInvite, share }: Raw) => ({
  meetId: readId(id),
  /** The title that the link's source showed, for a meet that is gone. */
  knownTitle: text(knownTitle),
  referralToken: text(ref) || null,
  from: text(from),
  inviteToken: inviteTokenOf(invite),
  openInvite: openInvite === "1",
  shareGrant: shareGrantParam(share),
});

export type MeetParams = ReturnType<typeof readMeetParams>;
