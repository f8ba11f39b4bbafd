import { records, text, trimmed } from "@/lib/read";
import { MAX_INVITES } from "./invites.rules";

// The result for each person after sending invites to a meet or a club, and the texts of the invite sheets.

export type InviteResult = { userId: string; ok: boolean; code?: string; error?: string };

export const readInviteResults = (results: unknown): InviteResult[] =>
  records(results)
    .filter(({ userId }) => text(userId))
    .map(({ userId, ok, code, error }) => ({
      userId: text(userId),
      ok: ok === true,
      ...(text(code) && { code: text(code) }),
      ...(text(error) && { error: text(error) }),
    }));

export const INVITE_ROW_WORDS = {
  invited: "Invited",
  alreadyInvited: "Already invited",
  alreadyGoing: "Already going",
  alreadyMember: "Already a member",
  restricted: "Banned or suspended in this club",
  declined: "Passed on an invite recently",
  cantInvite: "Can't be invited",
  notMember: "Not a member of this club",
  notFound: "Can't be found",
  self: "That's you",
  rateLimited: "You've sent a lot of invites. Try again later",
  retry: "Didn't go through — tap Retry",
  failed: "Couldn't invite",
};

export type InviteStatus = keyof typeof INVITE_ROW_WORDS;
export type InviteTone = "ok" | "muted" | "fail";

export const RETRYABLE_CODES = ["SEND_FAILED", "TRY_AGAIN"];

const STATUS_BY_CODE = new Map<string, InviteStatus>([
  ["ALREADY_GOING", "alreadyGoing"],
  ["ALREADY_MEMBER", "alreadyMember"],
  ["CLUB_RESTRICTED", "restricted"],
  ["DECLINED", "declined"],
  ["CANT_INVITE", "cantInvite"],
  ["NOT_A_MEMBER", "notMember"],
  ["NOT_FOUND", "notFound"],
  ["SELF", "self"],
  ["RATE_LIMITED", "rateLimited"],
]);

export function inviteStatusOf(result: InviteResult | null | undefined): InviteStatus {
  const code = trimmed(result?.code);
  if (result?.ok) return code === "ALREADY_INVITED" ? "alreadyInvited" : "invited";
  if (!result || RETRYABLE_CODES.includes(code)) return "retry";
  return STATUS_BY_CODE.get(code) ?? "failed";
}

type MaybeStatus = InviteStatus | null | undefined;

export const isInvitedStatus = (status: MaybeStatus) => status === "invited" || status === "alreadyInvited";
export const isRetryable = (status: MaybeStatus) => status === "retry";

export function inviteTone(status: InviteStatus): InviteTone {
  if (isInvitedStatus(status)) return "ok";
  return ["rateLimited", "retry", "failed"].includes(status) ? "fail" : "muted";
}

export type InviteRecipient = { key: string; userId?: string | null; name: string };

/** The people selected in a sheet. `keys` has the order in which they were selected. */
export type Picked<Recipient> = { keys: readonly string[]; byKey: Readonly<Record<string, Recipient>> };

export type InviteOutcome<Recipient = InviteRecipient> = {
  done: { recipient: Recipient; status: InviteStatus }[];
  refused: { recipient: Recipient; status: InviteStatus; code: string }[];
};

/** People whom the response doesn't mention can be invited again. */
export function inviteOutcome<Recipient extends InviteRecipient>(picked: Picked<Recipient>, results: unknown) {
  const byUser = new Map(readInviteResults(results).map((result) => [result.userId, result]));
  const outcome: InviteOutcome<Recipient> = { done: [], refused: [] };
  for (const recipient of picked.keys.map((key) => picked.byKey[key])) {
    if (!recipient?.userId) continue;
    const result = byUser.get(recipient.userId);
    const status = inviteStatusOf(result);
    if (isInvitedStatus(status)) outcome.done.push({ recipient, status });
    else outcome.refused.push({ recipient, status, code: trimmed(result?.code) || "TRY_AGAIN" });
  }
  return outcome;
}

/** The people who stay selected for another attempt. */
export function afterInviteRound<Recipient extends InviteRecipient>(
  picked: Picked<Recipient>,
  outcome: InviteOutcome<Recipient>,
) {
  const again = outcome.refused.filter(({ status }) => isRetryable(status)).map(({ recipient }) => recipient.key);
  const keys = picked.keys.filter((key) => again.includes(key) && picked.byKey[key]);
  return { keys, byKey: Object.fromEntries(Object.entries(picked.byKey).filter(([key]) => keys.includes(key))) };
}

/** "A, B and C", "A, B and 3 others". */
export function namesLine(all: readonly string[]) {
  const names = all.filter(Boolean);
  if (names.length > 3) return `${names[0]}, ${names[1]} and ${names.length - 2} others`;
  return names.length > 1 ? `${names.slice(0, -1).join(", ")} and ${names.at(-1)}` : (names[0] ?? "");
}

export const invitedLine = (recipients: readonly { name: string }[]) =>
  `Invited ${recipients.length === 1 ? recipients[0]?.name : `${recipients.length} people`}`;

/** In display order. */
const REFUSAL_LINES: [InviteStatus, (names: string, one: boolean) => string][] = [
  ["alreadyGoing", (names, one) => `${names} ${one ? "is" : "are"} already going`],
  ["alreadyMember", (names, one) => `${names} ${one ? "is" : "are"} already in the club`],
  ["notMember", (names, one) => `${names}${one ? " isn't a member of this club" : " aren't members of this club"}`],
  ["restricted", (names) => `${names} can't be invited to this club`],
  ["declined", (names) => `${names} passed on an invite to this club recently`],
  ["cantInvite", (names) => `${names} can't be invited`],
  ["notFound", (names) => `${names} can't be found`],
  ["self", () => "You can't invite yourself"],
  ["rateLimited", () => INVITE_ROW_WORDS.rateLimited],
  ["retry", (names) => `Couldn't invite ${names} — tap Retry`],
  ["failed", (names) => `Couldn't invite ${names}`],
];

/** `invited` contains everyone invited so far, `outcome` only the last results. */
export function inviteSummary(invited: readonly { name: string }[], outcome: InviteOutcome | null) {
  const lines: { text: string; tone: InviteTone }[] = [];
  if (invited.length > 0) lines.push({ text: `${invitedLine(invited)}.`, tone: "ok" });
  for (const [status, line] of REFUSAL_LINES) {
    const names = outcome?.refused.filter((one) => one.status === status).map(({ recipient }) => recipient.name) ?? [];
    if (names.length > 0) lines.push({ text: line(namesLine(names), names.length === 1), tone: inviteTone(status) });
  }
  return lines;
}

export function inviteButton({ picked, allRetry, anyDone }: { picked: number; allRetry: boolean; anyDone: boolean }) {
  if (picked > 0) return { label: `${allRetry ? "Retry" : "Invite"} (${picked})`, action: "send" } as const;
  return anyDone ? ({ label: "Done", action: "done" } as const) : ({ label: "Invite", action: "none" } as const);
}

/** @public */
export const inviteCountLabel = ({ keys }: { keys: readonly string[] }) => `${keys.length}/${MAX_INVITES}`;

export const inviteShopNote = (shopName: string | null | undefined) =>
  `You're acting as ${trimmed(shopName) || "your shop"}. Invites go out as you, not the shop — switch back to yourself to invite people.`;
