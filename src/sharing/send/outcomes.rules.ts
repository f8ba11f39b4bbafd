// The result for each recipient of a share, and its messages.
import { isRecord, records, trimmed } from "@/lib/read";
import { type Recipient, targetKey } from "../people/recipients.rules";
import { pickedRows, type Selection, selectionOf } from "../people/selection.rules";

export type Sent = { recipient: Recipient; conversationId: string | null; noteFailed: boolean };
export type ShareOutcome = { sent: Sent[]; failed: { recipient: Recipient; code: string; error: string | null }[] };

/** Recipients that are missing in the response count as failed. */
export function outcomeOf(selection: Selection, results: unknown) {
  const answered = records(results).filter(({ target }) => isRecord(target));
  const byKey = new Map(answered.map((result) => [targetKey(result.target), result]));
  const outcome: ShareOutcome = { sent: [], failed: [] };
  for (const recipient of pickedRows(selection)) {
    const { ok, conversationId, noteError, code, error } = byKey.get(recipient.key) ?? {};
    if (ok) outcome.sent.push({ recipient, conversationId: trimmed(conversationId) || null, noteFailed: !!noteError });
    else outcome.failed.push({ recipient, code: trimmed(code) || "SEND_FAILED", error: trimmed(error) || null });
  }
  return outcome;
}

/** The recipients that stay selected for a retry. */
export const afterRound = (selection: Selection, { sent }: ShareOutcome) =>
  selectionOf(pickedRows(selection).filter(({ key }) => !sent.some(({ recipient }) => recipient.key === key)));

export const shopModeNote = (name: string | null | undefined) =>
  `You're acting as ${trimmed(name) || "your shop"}. Shares go out as you, not the shop — switch back to yourself to send.`;

export const sentLine = (sent: readonly Sent[]) =>
  `Sent to ${sent.length === 1 ? sent[0]?.recipient.name : `${sent.length} chats`}`;

export const openChatTarget = (sent: readonly Sent[]) => (sent.length === 1 && sent[0]?.conversationId) || null;

export function doneToast(sent: readonly Sent[]) {
  const conversationId = openChatTarget(sent);
  return sent.some(({ noteFailed }) => noteFailed)
    ? ({ text: `${sentLine(sent)} — your note didn't go through`, kind: "error", conversationId } as const)
    : ({ text: sentLine(sent), kind: "success", conversationId } as const);
}

export function failureLine({ handle, name }: { handle?: string | null; name: string }, words: string) {
  const reason = words
    .trim()
    .replace(/[.!]+$/, "")
    .replace(/^[A-Z](?=[a-z])/, (capital) => capital.toLowerCase());
  return `Couldn't send to ${handle || name}${reason && ` — ${reason}`}`;
}

const UNAVAILABLE_REASONS = new Map([
  ["build", "Only public builds can be sent."],
  ["journey", "Only updates on public builds can be sent."],
  ["listing", "This listing isn't live."],
  ["vehicle", "This car isn't listed for sale."],
  ["shop", "This shop isn't live on Zentrova yet."],
  ["route", "Only public cruise routes can be sent."],
  ["meet", "This meet isn't available."],
  ["spot", "This photo spot isn't available."],
  ["profile", "This profile isn't available."],
]);

export function unsendableReason(kind: string, state: string) {
  if (state === "available") return null;
  if (state === "sold") return kind === "vehicle" ? "This car has sold." : "This listing has sold.";
  return UNAVAILABLE_REASONS.get(kind) ?? "This can't be sent.";
}
