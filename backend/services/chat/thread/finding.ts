import { Hono } from "hono";
import { firstLinkOf, SEARCH_MIN_CHARS } from "@/chat/extras/extras.rules";
import { clipPreview } from "@/chat/messages/replies.rules";
import { oneLine } from "@/lib/text";
import { refuse } from "../../../answers";
import type { ChatMessage } from "../../../world/world";
import { type InRoom, pageBefore } from "./room";
import { contentOf, showVoice } from "./show";

const PAGE = 30;
const BEFORE_HIT = 30;

const entryOf = ({ id, authorId, createdAt }: ChatMessage) => ({ id, senderUserId: authorId, timestamp: createdAt });

/** What each kind of media shows of a message; nothing for a message of another kind. */
const MEDIA: Record<string, (message: ChatMessage, url: string) => object | false | undefined> = {
  photos: (message, url) => message.type === "image" && { url: contentOf(message, url) },
  voice: (message, url) => message.voice && { voice: showVoice(message, url) },
  links: ({ type, words }) => {
    const link = (type === "text" || type === "share") && firstLinkOf(words);
    return !!link && { url: link, text: words };
  },
};

function snippetOf(words: string, query: string) {
  const line = oneLine(words);
  const from = line.lastIndexOf(" ", line.toLowerCase().indexOf(query) - BEFORE_HIT);
  return clipPreview(from > 0 ? `…${line.slice(from + 1)}` : line);
}

/** Search and shared media, newest first. */
export const finding = () =>
  new Hono<InRoom>()
    .get("/search", (c) => {
      const query = oneLine(c.req.query("q") ?? "").toLowerCase();
      if (query.length < SEARCH_MIN_CHARS) return refuse(c, 400, "BAD_REQUEST", "Type at least two characters.");
      const matches = ({ type, words, deletedAt }: ChatMessage) =>
        !deletedAt && (type === "text" || type === "poll") && oneLine(words).toLowerCase().includes(query);
      const { page, nextBefore } = pageBefore(c, c.var.room.messages.filter(matches), PAGE);
      const results = page
        .reverse()
        .map((message) => ({ ...entryOf(message), snippet: snippetOf(message.words, query) }));
      return c.json({ success: true, results, nextBefore, truncated: nextBefore !== null });
    })
    .get("/media", (c) => {
      const kind = c.req.query("kind") ?? "";
      const show = Object.hasOwn(MEDIA, kind) && MEDIA[kind];
      if (!show) return refuse(c, 400, "BAD_REQUEST", "There is no such kind of media.");
      const all = c.var.room.messages.filter((message) => !message.deletedAt && show(message, c.req.url));
      const { page, nextBefore } = pageBefore(c, all, PAGE);
      const items = page.reverse().map((message) => ({ ...entryOf(message), ...show(message, c.req.url) }));
      return c.json({ success: true, items, nextBefore });
    });
