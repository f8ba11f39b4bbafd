// What a club chat knows about its group: from the link that opened it, from its pages and from the member's club list.
import type { ClubChatPage } from "@/clubs/chat/messages.rules";
import type { ClubChatsSummary } from "@/clubs/chat/summary.rules";
import { uniqueBy } from "@/lib/lists";
import { type Raw, readId, trimmed } from "@/lib/read";
import type { GroupChoice } from "../clubChatLevels.rules";
import type { ChatMessage, ChatPerson } from "../types.rules";

/** Null and "" mean that a value isn't known yet. */
export type ClubGroup = {
  name: string;
  clubId: string;
  clubName: string;
  icon: string;
  official: boolean;
  canPost: boolean | null;
  choice: GroupChoice | null;
};
/** What the service has returned about the group so far. */
export type KnownGroup = Partial<ClubGroup>;

export const ADMINS_ONLY = "Only club admins can send messages here.";

const first = (param: unknown) => trimmed(Array.isArray(param) ? param[0] : param);

function flag(param: unknown) {
  if (["1", "true"].includes(first(param))) return true;
  return ["0", "false"].includes(first(param)) ? false : null;
}

/** The group as the link describes it. Anyone can write a link, so the service's values replace these. */
export const groupFromRoute = (params: Raw): ClubGroup => ({
  name: first(params.name),
  clubId: readId(first(params.clubId)),
  clubName: first(params.clubName),
  icon: first(params.icon),
  official: false,
  canPost: flag(params.canPost),
  choice: null,
});

const said = (fields: { [Key in keyof ClubGroup]?: ClubGroup[Key] | null }) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== null && value !== "")) as KnownGroup;

export const groupOfPage = ({ group, canPost, notify }: ClubChatPage) =>
  said({ name: group?.name ?? "", clubId: group?.clubId ?? "", icon: group?.icon ?? "", canPost, choice: notify });

/** Null when the member's clubs don't include the group. */
export function groupOfSummary(summary: ClubChatsSummary | null, groupId: string) {
  for (const { club, groups } of summary?.clubs ?? []) {
    const group = groups.find(({ id }) => id === groupId);
    const { name, icon, canPost, notify } = group ?? {};
    if (group) {
      return said({
        name,
        clubId: club.id,
        clubName: club.name,
        icon,
        official: club.official,
        canPost,
        choice: notify,
      });
    }
  }
  return null;
}

export const authorOf = ({ senderUserId = "", displayName, username, avatar }: ChatMessage): ChatPerson => ({
  userId: senderUserId,
  displayName,
  username,
  avatar,
});

/** Everyone whose name the thread knows, in a fixed order, so that new readers alone change nothing. */
export function participantsOf(readers: readonly ChatPerson[], messages: readonly ChatMessage[]) {
  const people = uniqueBy([...readers, ...messages.map(authorOf)], ({ userId }) => userId);
  return people
    .map(({ userId, displayName, username }) => ({ userId, displayName, username }))
    .sort((a, b) => Number(a.userId > b.userId) - Number(a.userId < b.userId));
}
