// The request, response and error messages for sending an item to chats.
import { isRecord, type Raw, record, records, text, trimmed } from "@/lib/read";
import { sentRef } from "../shareCards.rules";
import type { ShareRef } from "../shareRefs.rules";

export const MAX_TARGETS = 10;
/** In UTF-16 units, like the `maxLength` of the note's field. */
export const MAX_NOTE = 500;

/** One of the sender's chats, or a member with whom the service finds or opens a chat. */
export type ShareTarget = { conversationId: string } | { username: string };

/** `clientShareId` lets the service recognise a retry. */
export type ShareRequest = { item: ShareRef; note?: string; targets: readonly ShareTarget[]; clientShareId: string };

/**
 * The result for one recipient, as sent: `target`, `ok`, `conversationId`, `message`, `noteError`, `code`, `error` and
 * `status`.
 */
export type ShareTargetResult = Raw;
export type ShareSendAnswer = { success: boolean; item: Raw | null; results: ShareTargetResult[] };

export const shareRequestBody = ({ item, note, targets, clientShareId }: ShareRequest) => ({
  item: sentRef(item),
  ...(trimmed(note) && { note: trimmed(note) }),
  targets: targets.map((target) =>
    "conversationId" in target ? { conversationId: target.conversationId } : { username: target.username },
  ),
  clientShareId,
});

export const readShareAnswer = ({ success, item, results }: Raw): ShareSendAnswer | null =>
  Array.isArray(results)
    ? { success: success === true, item: isRecord(item) ? item : null, results: records(results) }
    : null;

/** Error messages for the whole request and for single recipients. */
export const SHARE_ERROR_WORDS = {
  CANT_MESSAGE: "You can't message this user.",
  DMS_CLOSED: "This member isn't taking new messages.",
  ORGANIZER_PAGE_NO_DMS: "Organizer pages can't receive messages.",
  RATE_LIMITED: "You've sent a lot of shares — try again in a bit.",
  NEW_THREAD_LIMIT: "You've started a lot of new chats — try again in a bit.",
  ITEM_NOT_SHAREABLE: "This can't be shared — it may have been removed or made private.",
  USER_NOT_FOUND: "That member can't be found.",
  SELF: "You can't send it to yourself.",
  TIMEOUT_TRY_AGAIN: "That took too long — try again.",
  CONVERSATION_NOT_FOUND: "That chat can't be found.",
  NOT_A_PARTICIPANT: "You're not in that chat.",
  TRY_AGAIN: "Try that again.",
  SEND_FAILED: "Couldn't send. Try again.",
  IDEMPOTENCY_KEY_REUSED: "That send was already used for something else. Close this and share again.",
  NOTE_FAILED: "It was sent, but your note didn't go through.",
  TOO_MANY_TARGETS: "You can send to 10 chats at once.",
  INVALID_TARGETS: "Choose who to send it to.",
  NOTE_TOO_LONG: "Notes can be up to 500 characters.",
  OWNER_REQUIRED: "This car can't be sent from here.",
  INVALID_ITEM: "That item can't be found.",
  UNAUTHORIZED: "Sign in to send in Zentrova.",
  NETWORK: "Couldn't reach Zentrova. Check your connection and try again.",
  ACCOUNT_CHANGED: "You switched accounts — pick who to send it to again.",
  ACCOUNT_SUSPENDED: "This account has been suspended.",
  SELLER_UNAVAILABLE: "This seller is no longer available.",
};

const TECHNICAL_RE = /^(http|error)\b|internal server error|exception|[{}]|\[object/i;

/** The text if it is a message that can be shown to people, else null. */
export function humanText(value: unknown) {
  const sentence = trimmed(value);
  return sentence.length <= 200 && /\s/.test(sentence) && !TECHNICAL_RE.test(sentence) ? sentence : null;
}

export const shareErrorWords = (code: unknown, sentence?: unknown) =>
  humanText(sentence) ?? text(record(SHARE_ERROR_WORDS)[text(code)], SHARE_ERROR_WORDS.SEND_FAILED);
