import { type InviteResult, type InviteStatus, inviteStatusOf } from "./inviteRounds.rules";
import { MAX_INVITES } from "./invites.rules";

export type InviteStatuses = Record<string, InviteStatus>;

/** Whether this person needs no further invite. */
export const isSettled = (status: InviteStatus | undefined) =>
  status === "invited" || status === "alreadyInvited" || status === "alreadyGoing";

export function togglePick(ids: string[], id: string) {
  if (ids.includes(id)) return ids.filter((other) => other !== id);
  return ids.length < MAX_INVITES ? [...ids, id] : ids;
}

/** The result of sending invites. Only people who can still be invited stay selected. */
export function afterPrivateSend(sentIds: string[], results: InviteResult[]) {
  const rows = sentIds.map((id) => [id, inviteStatusOf(results.find(({ userId }) => userId === id))] as const);
  const invited = rows.filter(([, status]) => status === "invited").length;
  return {
    statuses: Object.fromEntries(rows) as InviteStatuses,
    pickedIds: rows.filter(([, status]) => status === "retry" || status === "failed").map(([id]) => id),
    words: invited ? `Invited ${invited} ${invited === 1 ? "person" : "people"}` : "Nobody new was invited",
  };
}
