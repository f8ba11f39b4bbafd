import { shareRefOf } from "@/sharing/shareRefs.rules";
import { pollOf } from "../polls/polls.rules";
import { isStickerMessage } from "../stickers/stickers.rules";
import type { ChatMessage } from "../types.rules";
import { voiceOf } from "../voice/voice.rules";
import { isDeletedMessage } from "./actions.rules";

export type MessageKind = "deleted" | "sticker" | "poll" | "share" | "photo" | "voice" | "text";

/** How a message is rendered. A poll or a voice note that can't be parsed is shown as text. */
export function kindOf(message: ChatMessage): MessageKind {
  if (isDeletedMessage(message)) return "deleted";
  if (isStickerMessage(message)) return "sticker";
  if (pollOf(message)) return "poll";
  if (shareRefOf(message)) return "share";
  if (message.type === "image") return "photo";
  return voiceOf(message) ? "voice" : "text";
}
