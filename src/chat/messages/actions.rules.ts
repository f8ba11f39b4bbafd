// Which actions a message offers, and what a deleted message turns into.
import { text, trimmed } from "@/lib/read";
import type { ChatMessage, MessageFacts } from "../types.rules";
import { sentAtMs } from "./times.rules";

export const EDIT_WINDOW_MS = 60_000;
export const DELETE_WINDOW_MS = 60_000;
export const DELETED_TEXT = "This message was deleted";
export const REMOVED_BY_MODERATOR_TEXT = "Removed by a moderator";

export type MessageAction =
  | "retry"
  | "discard"
  | "reply"
  | "edit"
  | "copy"
  | "copyLink"
  | "pin"
  | "unpin"
  | "deleteOwn"
  | "delete"
  | "unreact"
  | "mute"
  | "unmute"
  | "report";

type Viewer = string | null | undefined;

const MEDIA_TYPES = ["image", "sticker", "voice", "poll"];

export const isLocal = ({ status }: ChatMessage) => status === "pending" || status === "failed";

export const isLocalId = (id: string) => /^(local|temp)-/.test(id);

export const onServer = (message: ChatMessage) => !!message.id && !isLocalId(message.id) && !isLocal(message);

export const isOwn = ({ senderUserId }: ChatMessage, me: Viewer) => !!me && senderUserId === me;

export const isFromOther = ({ senderUserId }: ChatMessage, me: Viewer) => !!me && !!senderUserId && senderUserId !== me;

export const isDeletedMessage = (message: ChatMessage | null | undefined) =>
  message?.deleted === true || text(message?.deletedAt) !== "";

export const isRemovedByModerator = (message: ChatMessage) =>
  isDeletedMessage(message) && message.removedByModerator === true;

export const placeholderTextOf = (message: ChatMessage) =>
  isRemovedByModerator(message) ? REMOVED_BY_MODERATOR_TEXT : DELETED_TEXT;

export const asDeleted = ({ editedAt: _, ...message }: ChatMessage): ChatMessage => ({
  ...message,
  deleted: true,
  content: "",
  type: "text",
  reactions: {},
  replyTo: null,
  share: null,
});

export const canEditMessage = (message: ChatMessage, me: Viewer, now: number) =>
  isOwn(message, me) && (message.type || "text") === "text" && now - sentAtMs(message) <= EDIT_WINDOW_MS;

export const canDeleteOwnMessage = (message: ChatMessage, me: Viewer, now: number) =>
  isOwn(message, me) && !isDeletedMessage(message) && onServer(message) && now - sentAtMs(message) <= DELETE_WINDOW_MS;

export function editSecondsLeft(sent: number, now: number, windowMs: number) {
  const left = Math.ceil((sent + windowMs - now) / 1000);
  return Number.isFinite(left) ? Math.max(0, left) : 0;
}

export const canReactTo = (message: ChatMessage | null | undefined, me: Viewer, facts: MessageFacts) =>
  !!message && !!me && !!facts.canReact && !facts.deleted && onServer(message);

function copyActionOf(message: ChatMessage, { share }: MessageFacts) {
  if (MEDIA_TYPES.includes(text(message.type))) return null;
  if (share) return "copyLink";
  return trimmed(message.content) ? "copy" : null;
}

const offered = (...actions: (MessageAction | false | null | undefined)[]) =>
  actions.filter((action): action is MessageAction => !!action);

/** The message's actions, in the order of the menu. */
export function messageActions(message: ChatMessage | null | undefined, me: Viewer, facts: MessageFacts) {
  if (!message) return [];
  const copy = copyActionOf(message, facts);
  if (message.status === "failed") return offered("retry", copy, "discard");
  if (message.status === "pending") return offered(copy);
  const own = isOwn(message, me);
  const other = isFromOther(message, me);
  const stored = onServer(message);
  if (facts.deleted) return offered(other && stored && "report");
  return offered(
    !!me && facts.canReply && stored && "reply",
    copy === "copy" && own && facts.canEdit && "edit",
    copy,
    facts.canPin && stored && (facts.pinned ? "unpin" : "pin"),
    own && facts.canDeleteOwn && stored && "deleteOwn",
    other && facts.canDelete && stored && "delete",
    !!me && facts.reacted && facts.canReact && stored && "unreact",
    other && facts.canMute && stored && (facts.muted ? "unmute" : "mute"),
    other && "report",
  );
}
