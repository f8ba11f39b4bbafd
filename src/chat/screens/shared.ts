// What the direct chat and the club chat do alike.
import type { ChatProApi } from "@/services/chat/extras";
import type { ShareItem } from "@/sharing/items.rules";
import { isOwn } from "../messages/actions.rules";
import { pollOf } from "../polls/polls.rules";
import { sameContent } from "../thread/merge.rules";
import type { ChatMessage } from "../types.rules";

export const DELETE_FAILED = "Couldn't delete it — try again.";

/** The members of a thread's adapter that the extras client serves. */
export const extraSends = (api: ChatProApi | null) => ({
  sendVoice: api?.sendVoice,
  sendPoll: api?.sendPoll,
  sendTyping: api?.typing,
});

/** What to hold of a newest page. One without news renders nothing; who types must be listed anew each time. */
export const newestPage = <P extends { typing: unknown[] }>(held: P | null, next: P) =>
  held && !next.typing.length ? sameContent(held, next) : next;

export const isOwnPoll = (message: ChatMessage, me: string | null) =>
  isOwn(message, me) || (!!me && pollOf(message)?.createdBy === me);

/** Build updates and profiles go through the send sheet alone. */
export const isSendable = ({ kind }: ShareItem) => kind !== "journey" && kind !== "profile";
