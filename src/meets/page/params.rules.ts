import { type Raw, readId, text } from "@/lib/read";
import { inviteTokenOf, shareGrantParam } from "../access/access.rules";

export const readMeetParams = ({ id, knownTitle, ref, from, invite, openInvite, share }: Raw) => ({
  meetId: readId(id),
  /** The title from the screen that opened the link, for a meet that no longer exists. */
  knownTitle: text(knownTitle),
  referralToken: text(ref) || null,
  from: text(from),
  inviteToken: inviteTokenOf(invite),
  openInvite: openInvite === "1",
  shareGrant: shareGrantParam(share),
});

export type MeetParams = ReturnType<typeof readMeetParams>;
