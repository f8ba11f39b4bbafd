import { Hono } from "hono";
import { iso, readJson, refuse } from "../../answers";
import { answersForShop, type InChat } from "./access";

/** Muting a conversation, and deleting it for oneself. */
export const marks = () =>
  new Hono<InChat>()
    .post("/mute", async (c) => {
      const { chat: one, member } = c.var;
      const muted = (await readJson(c)).muted === true;
      one.mutedBy = [...one.mutedBy.filter((id) => id !== member.id), ...(muted ? [member.id] : [])];
      return c.json({ success: true, isMuted: muted });
    })
    .post("/close", async (c) => {
      const { chat: one, member } = c.var;
      const { upTo } = await readJson(c);
      if (typeof upTo !== "number" || upTo < 0) return refuse(c, 400, "BAD_REQUEST", "Say up to when to delete.");
      if (one.shopId ? answersForShop(one, member.id) : one.members.length > 2) {
        return refuse(c, 403, "NOT_ALLOWED", "This chat can't be deleted.");
      }
      if (one.messages.some(({ authorId, createdAt }) => authorId !== member.id && createdAt > upTo)) {
        return refuse(c, 409, "NEW_MESSAGES", "There are new messages in this chat.");
      }
      const earlier = one.closes?.find(({ memberId }) => memberId === member.id);
      const clearedAt = Math.max(earlier?.clearedAt ?? 0, Math.min(upTo, one.messages.at(-1)?.createdAt ?? 0));
      one.closes = [...(one.closes ?? []).filter((close) => close !== earlier), { memberId: member.id, clearedAt }];
      return c.json({ success: true, closedAt: iso(Date.now()), clearedUpTo: clearedAt });
    });
