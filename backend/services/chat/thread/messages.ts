import { Hono } from "hono";
import { MAX_VOICE_BYTES, VOICE_CONTENT_TYPE } from "@/chat/voice/voice.rules";
import { number, text } from "@/lib/read";
import { limitOf, readJson, refuse } from "../../../answers";
import type { ChatMessage, World } from "../../../world/world";
import { makeUpload } from "../../uploads";
import { readContent, readText } from "./content";
import { append, erase, findMessage, type InRoom, mutedBy, pageBefore, refuseGone } from "./room";
import { nameInRoom, showPins } from "./show";

const CHANGE_MS = 60_000;
const TYPING_MS = 10_000;
const PHOTO_TYPES = ["image/jpeg", "image/gif"];

const isLate = ({ createdAt }: ChatMessage) => Date.now() - createdAt > CHANGE_MS;

/** Reading, sending, editing and deleting messages. */
export const messages = (world: World) =>
  new Hono<InRoom>()
    .get("/messages", (c) => {
      const { room, member } = c.var;
      const { page, nextBefore } = pageBefore(c, room.messages, limitOf(c, 50));
      const muted = mutedBy(room.thread, member.id);
      const typers = (room.thread.typing ?? []).filter(
        ({ memberId, startedAt }) => Date.now() - startedAt < TYPING_MS && ![member.id, ...muted].includes(memberId),
      );
      return c.json({
        success: true,
        messages: page.map(room.show),
        hasMore: nextBefore !== null,
        nextBefore,
        typing: typers.map(({ memberId }) => ({ userId: memberId, name: nameInRoom(world, room, memberId) })),
        pins: showPins(world, room),
        mutedMembers: muted,
        ...room.pageFields(page),
      });
    })
    .post("/messages", async (c) => {
      const { room, member } = c.var;
      const body = await readJson(c);
      const refusal = room.refusePosting();
      if (refusal) return refusal;
      const content = readContent(world, member.id, body);
      if (typeof content === "string") return refuse(c, 400, "MESSAGE_REFUSED", content);
      if (content.poll && !room.isGroup) return refuse(c, 400, "MESSAGE_REFUSED", "Polls are for group chats.");
      const quoted = findMessage(room, body.replyToId);
      if (body.replyToId && !quoted)
        return refuse(c, 409, "REPLY_UNAVAILABLE", "That message can't be quoted any more.");
      const message = append(room.thread, { ...content, authorId: member.id, replyTo: quoted?.id });
      room.thread.typing = room.thread.typing?.filter(({ memberId }) => memberId !== member.id);
      room.onMessage(message);
      return c.json({ success: true, message: room.show(message) }, 201);
    })
    .put("/messages/:mid", async (c) => {
      const { room, member } = c.var;
      const content = readText((await readJson(c)).content);
      const message = findMessage(room, c.req.param("mid"));
      if (!message) return refuseGone(c);
      if (message.authorId !== member.id) return refuse(c, 403, "NOT_ALLOWED", "That isn't your message.");
      const refusal = room.refusePosting();
      if (refusal) return refusal;
      if (isLate(message))
        return refuse(c, 409, "EDIT_WINDOW_CLOSED", "Messages can be edited for a minute after sending.");
      if (message.type !== "text") return refuse(c, 400, "MESSAGE_REFUSED", "Only text can be edited.");
      if (typeof content === "string") return refuse(c, 400, "MESSAGE_REFUSED", content);
      Object.assign(message, { words: content.words, editedAt: Date.now() });
      return c.json({ success: true, message: room.show(message) });
    })
    .delete("/messages/:mid", (c) => {
      const { room, member } = c.var;
      const message = findMessage(room, c.req.param("mid"));
      if (!message) return refuseGone(c);
      const own = message.authorId === member.id;
      if (!own && !room.canModerate) return refuse(c, 403, "NOT_ALLOWED", "That isn't your message.");
      if (own && isLate(message))
        return refuse(c, 409, "DELETE_WINDOW_CLOSED", "Messages can be deleted for a minute.");
      erase(room.thread, message, !own);
      return c.json({ success: true, message: room.show(message) });
    })
    .post("/upload-url", async (c) => {
      const { contentType, size } = await readJson(c);
      const refusal = c.var.room.refusePosting();
      if (refusal) return refusal;
      const type = text(contentType);
      const maxBytes = type === VOICE_CONTENT_TYPE ? MAX_VOICE_BYTES : undefined;
      if (maxBytes && number(size) > maxBytes) return refuse(c, 400, "TOO_LARGE", "That recording is too long.");
      const allowed = maxBytes || PHOTO_TYPES.includes(type);
      const place = allowed && makeUpload(world, c.req.url, { ownerId: c.var.member.id, type, maxBytes });
      if (!place) return refuse(c, 400, "NO_PICTURE", "That file isn't a picture we can show.");
      return c.json({ success: true, uploadUrl: place.uploadUrl, publicUrl: place.fileUrl });
    });
