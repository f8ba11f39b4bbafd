import { isOfficialClub } from "@/levels/organizers.rules";
import { oneOf } from "@/lib/read";
import type { MaybeClub } from "../clubs.rules";
import { clubHasDues } from "../dues.rules";

export const JOIN_MODES = ["open", "approval"] as const;
export type JoinMode = (typeof JOIN_MODES)[number];

export const JOIN_MODE_OPTIONS: { value: JoinMode; label: string; detail: string }[] = [
  {
    value: "open",
    label: "Open",
    detail: "Anyone who meets the club’s rules joins straight away. Admins are told who joined.",
  },
  { value: "approval", label: "Approval", detail: "People request to join; an admin approves each request." },
];

export const JOIN_MODE_DUES_NOTE =
  "Clubs with dues always review requests: members join through checkout after an approval.";

export function clubJoinMode(club: MaybeClub): JoinMode {
  if (clubHasDues(club)) return "approval";
  return oneOf(JOIN_MODES, club?.joinMode) ?? (isOfficialClub(club) ? "open" : "approval");
}

export const isOpenClub = (club: MaybeClub) => clubJoinMode(club) === "open";

export const joinButtonLabel = (club: MaybeClub) => (isOpenClub(club) ? "Join" : "Request to join");

export const joinFormNote = (club: MaybeClub) =>
  isOpenClub(club) ? "An open club: you’re a member as soon as you join." : "The club’s admins review every request.";

export function joinedToast(joined: boolean, clubName?: string | null) {
  const name = clubName || "the club";
  return joined ? `You’re in — welcome to ${name}` : `Request sent to ${name} — you’ll hear when it’s reviewed`;
}
