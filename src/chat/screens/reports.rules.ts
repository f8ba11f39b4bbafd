// What a report about a message or a whole conversation contains.
import type { ReportTarget } from "@/feed/feed.rules";
import { reportSnippetOf } from "../extras/snippet.rules";
import { isFromOther, isLocal } from "../messages/actions.rules";
import { nameOfPerson } from "../messages/people.rules";
import type { ChatMessage } from "../types.rules";

const PICTURE_PREFIXES: Record<string, string> = { image: "Photo: ", sticker: "Sticker: " };

const prefixOf = ({ type = "" }: ChatMessage) => (Object.hasOwn(PICTURE_PREFIXES, type) ? PICTURE_PREFIXES[type] : "");

export const messageReport = (message: ChatMessage, ownerName: string | undefined): ReportTarget => ({
  contentType: "message",
  contentId: message.id,
  contentOwnerId: message.senderUserId,
  contentOwnerName: ownerName,
  snippet: reportSnippetOf(message) ?? prefixOf(message) + message.content,
});

/** Reports the other person who wrote last. */
export function conversationReport(
  conversationId: string,
  messages: readonly ChatMessage[],
  me: string | null,
  ownerName: (message: ChatMessage | undefined) => string,
): ReportTarget {
  const theirs = messages.filter((message) => isFromOther(message, me) && !isLocal(message)).reverse();
  const worded = theirs.find((message) => !prefixOf(message) && message.content);
  return {
    contentType: "message",
    contentId: conversationId,
    contentOwnerId: theirs[0]?.senderUserId,
    contentOwnerName: ownerName(theirs[0]) || undefined,
    snippet: (worded ?? theirs[0])?.content,
  };
}

export const clubSenderName = (message: ChatMessage) => nameOfPerson(message) || "Member";

export function clubMessageReport(message: ChatMessage, clubId: string, groupId: string): ReportTarget {
  const authorName = clubSenderName(message);
  return {
    ...messageReport(message, authorName),
    contentType: "club_message",
    snapshot: {
      id: message.id,
      clubId: message.clubId || clubId,
      groupId: message.groupId || groupId,
      authorId: message.senderUserId,
      authorName,
      content: reportSnippetOf(message) ?? message.content,
      createdAt: message.createdAt,
    },
  };
}
