import { createContext, use } from "react";
import type { ReportTarget } from "@/feed/feed.rules";
import type { Club, ClubMembership } from "../clubs.rules";
import type { PostDraft } from "../feed/usePostDraft";
import type { MyClubInvite } from "../invites/inviteRecords.rules";
import type { ClubViewer } from "./viewer.rules";

/**
 * The current club and the viewer's standing in it. Pages never load these themselves: after a change they call
 * `reload`.
 */
export type ClubArea = ClubViewer & {
  clubId: string;
  club: Club | null;
  loading: boolean;
  failed: boolean;
  membership: ClubMembership | null;
  isFollowing: boolean;
  followBusy: boolean;
  myInvite: MyClubInvite | null;
  answering: "accept" | "decline" | null;
  /** Unread chat messages as text: "1" to "99", or "99+". */
  chatsUnread: string | null;
  /** Increases whenever the invite sheet has sent invites. */
  invitesVersion: number;
  /** The post that the member is writing. Its page closes when they look at another one of the club's. */
  postDraft: PostDraft;
  reload: () => Promise<void>;
  toggleFollow: () => void;
  answerInvite: (accept: boolean) => void;
  requestToJoin: () => void;
  openActions: () => void;
  openInvite: () => void;
  openSettings: () => void;
  openChats: () => void;
  hostEvent: () => void;
  share: () => void;
  report: (target: ReportTarget) => void;
};

export const ClubAreaContext = createContext<ClubArea | null>(null);

export function useClubArea() {
  const area = use(ClubAreaContext);
  if (!area) throw new Error("useClubArea outside the club area");
  return area;
}
