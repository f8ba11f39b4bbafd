// What direct chats and club chats share.
import type { ChatProApi } from "@/services/chat/extras";
import type { ShareItem } from "@/sharing/items.rules";
import { isOwn } from "../messages/actions.rules";
import { pollOf } from "../polls/polls.rules";
import { sameContent } from "../thread/merge.rules";
import type { ChatMessage } from "../types.rules";

export const DELETE_FAILED = "Couldn't delete it — try again.";

/** The parts of a thread's adapter that the extras client provides. */
export const extraSends = (api: ChatProApi | null) => ({
  sendVoice: api?.sendVoice,
  sendPoll: api?.sendPoll,
  sendTyping: api?.typing,
});

/**
 * The newest page to keep. An unchanged one keeps its identity, except that typing members must be set anew each time.
 */
export const newestPage = <P extends { typing: unknown[] }>(held: P | null, next: P) =>
  held && !next.typing.length ? sameContent(held, next) : next;

export const isOwnPoll = (message: ChatMessage, me: string | null) =>
  isOwn(message, me) || (!!me && pollOf(message)?.createdBy === me);

/** Build updates and profiles can only be sent from the send sheet. */
export const isSendable = ({ kind }: ShareItem) => kind !== "journey" && kind !== "profile";
