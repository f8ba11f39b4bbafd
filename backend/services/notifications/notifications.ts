import { Hono } from "hono";
import { pageOf } from "../../answers";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { showNotification } from "./notify";

/** Each member's inbox. */
export function notifications(world: World) {
  const inboxOf = (wanted: string) =>
    world.notifications.filter(({ memberId }) => memberId === wanted).sort((a, b) => b.createdAt - a.createdAt);
  const unreadOf = (memberId: string) => inboxOf(memberId).filter(({ isRead }) => !isRead).length;

  return new Hono()
    .use(membersOnly(world))
    .get("/notifications", (c) => {
      const { page } = pageOf(c, inboxOf(c.var.memberId), { usual: 50, param: "offset" });
      const shown = page.map((one) => showNotification(world, one, c.req.url));
      return c.json({ success: true, notifications: shown, unreadCount: unreadOf(c.var.memberId) });
    })
    .get("/notifications/unread-count", (c) => c.json({ success: true, unreadCount: unreadOf(c.var.memberId) }));
}
