import { Hono } from "hono";
import { readJson } from "../../answers";
import type { InChat } from "./access";

/** What a member marks on a conversation: muted, and how far it is read. */
export const marks = () =>
  new Hono<InChat>()
    .post("/mute", async (c) => {
      const { chat: one, member } = c.var;
      const muted = (await readJson(c)).muted === true;
      one.mutedBy = [...one.mutedBy.filter((id) => id !== member.id), ...(muted ? [member.id] : [])];
      return c.json({ success: true, isMuted: muted });
    })
    .post("/read", async (c) => {
      const { chat: one, member } = c.var;
      const upTo = Number((await readJson(c)).upTo) || 0;
      const others = one.readUpTo.filter(({ memberId }) => memberId !== member.id);
      const before = one.readUpTo.find(({ memberId }) => memberId === member.id)?.readAt ?? 0;
      one.readUpTo = [...others, { memberId: member.id, readAt: Math.max(before, Math.min(upTo, Date.now())) }];
      return c.json({ success: true });
    });
