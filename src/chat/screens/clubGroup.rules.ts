// What a club chat knows of its group: from the link that opened it, from its pages and from the member's club list.
import type { ClubChatPage } from "@/clubs/chat/messages.rules";
import type { ClubChatsSummary } from "@/clubs/chat/summary.rules";
import { uniqueBy } from "@/lib/lists";
import { type Raw, readId, trimmed } from "@/lib/read";
import type { GroupChoice } from "../clubChatLevels.rules";
import type { ChatMessage, ChatPerson } from "../types.rules";

/** Null and "" stand for what isn't known yet. */
export type ClubGroup = {
  name: string;
  clubId: string;
  clubName: string;
  icon: string;
  official: boolean;
  canPost: boolean | null;
  choice: GroupChoice | null;
};

export const ADMINS_ONLY = "Only club admins can send messages here.";

const first = (param: unknown) => trimmed(Array.isArray(param) ? param[0] : param);

function flag(param: unknown) {
  if (["1", "true"].includes(first(param))) return true;
  return ["0", "false"].includes(first(param)) ? false : null;
}

export function groupFromRoute(params: Raw, summary: ClubChatsSummary | null): ClubGroup {
  const clubId = readId(first(params.clubId));
  return {
    name: first(params.name),
    clubId,
    clubName: first(params.clubName),
    icon: first(params.icon),
    official: !!summary?.clubs.some(({ club }) => club.id === clubId && club.official),
    canPost: flag(params.canPost),
    choice: null,
  };
}

export const lacksDetails = ({ canPost, clubId, name, clubName }: ClubGroup) =>
  canPost === null || !clubId || !name || !clubName;

export const withPage = (held: ClubGroup, { group, canPost, notify }: ClubChatPage): ClubGroup => ({
  ...held,
  name: held.name || group?.name || "",
  clubId: held.clubId || group?.clubId || "",
  icon: held.icon || group?.icon || "",
  canPost: canPost ?? held.canPost,
  choice: notify ?? held.choice,
});

export function withSummary(held: ClubGroup, { clubs }: ClubChatsSummary, groupId: string): ClubGroup {
  const entry = clubs.find(({ groups }) => groups.some(({ id }) => id === groupId));
  const group = entry?.groups.find(({ id }) => id === groupId);
  if (!entry || !group) return held;
  return {
    name: held.name || group.name,
    clubId: held.clubId || entry.club.id,
    clubName: held.clubName || entry.club.name,
    icon: held.icon || group.icon,
    official: held.official || entry.club.official,
    canPost: held.canPost ?? group.canPost,
    choice: held.choice ?? group.notify,
  };
}

export const authorOf = ({ senderUserId = "", displayName, username, avatar }: ChatMessage): ChatPerson => ({
  userId: senderUserId,
  displayName,
  username,
  avatar,
});

/** Everyone whose name the thread knows. In a fixed order, so that a change of readers alone changes nothing. */
export function participantsOf(readers: readonly ChatPerson[], messages: readonly ChatMessage[]) {
  const people = uniqueBy([...readers, ...messages.map(authorOf)], ({ userId }) => userId);
  return people
    .map(({ userId, displayName, username }) => ({ userId, displayName, username }))
    .sort((a, b) => Number(a.userId > b.userId) - Number(a.userId < b.userId));
}
