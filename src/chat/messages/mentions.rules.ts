import type { ChatPerson } from "../types.rules";

/** The mention that is being typed before the caret. `start` is the position of its @. */
export function mentionQuery(text: string | null, caret?: number | null) {
  const before = (text ?? "").slice(0, Math.max(0, caret ?? Number.POSITIVE_INFINITY));
  const query = /(?:^|\s)@([\w.-]{0,30})$/.exec(before)?.[1];
  return query === undefined ? null : { start: before.length - query.length - 1, query };
}

export function insertMention(text: string, start: number, query: string, username: string) {
  const head = `${text.slice(0, start)}@${username} `;
  return { text: head + text.slice(start + 1 + query.length).trimStart(), caret: head.length };
}

export function mentionMatches(people: readonly ChatPerson[], query: string | null, me: string | null, limit = 5) {
  const typed = (query ?? "").toLowerCase();
  const matches = ({ username, displayName }: ChatPerson) =>
    [username, displayName].some((name) => name?.toLowerCase().startsWith(typed));
  return people.filter((person) => person.username && person.userId !== me && matches(person)).slice(0, limit);
}
