import { Hono } from "hono";
import { pageOf, readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { World } from "../../world/world";
import { withProfile } from "../users/people";
import { showNotification } from "./notify";
import { changeSettings, settingsOf, staffAlertsFor } from "./preferences";

type Viewer = { memberId: string; groups: string[] };

/** Each member's inbox and notification settings. */
export function notifications(world: World) {
  /** Members who are no longer staff don't see their old staff alerts. */
  const inboxOf = ({ memberId, groups }: Viewer) =>
    world.notifications
      .filter((one) => one.memberId === memberId && (one.type !== "staff_alert" || staffAlertsFor(groups)))
      .sort((a, b) => b.createdAt - a.createdAt);
  const unreadOf = (viewer: Viewer) => inboxOf(viewer).filter(({ isRead }) => !isRead).length;
  const find = (viewer: Viewer, id: string) => inboxOf(viewer).find((one) => one.id === id);

  return new Hono()
    .basePath("/notifications")
    .use(membersOnly(world))
    .get("/", (c) => {
      const { page } = pageOf(c, inboxOf(c.var), { usual: 50, param: "offset" });
      const shown = page.map((one) => showNotification(world, one, c.req.url));
      return c.json({ success: true, notifications: shown, unreadCount: unreadOf(c.var) });
    })
    .get("/unread-count", (c) => c.json({ success: true, unreadCount: unreadOf(c.var) }))
    .post("/read-all", (c) => {
      for (const notification of inboxOf(c.var)) notification.isRead = true;
      return c.json({ success: true });
    })
    .get("/settings", withProfile(world), (c) =>
      c.json({ success: true, settings: settingsOf(c.var.member), staffAlerts: staffAlertsFor(c.var.groups) }),
    )
    .put("/settings", withProfile(world), async (c) => {
      const changes = await readJson(c);
      if ("staffAlerts" in changes && !staffAlertsFor(c.var.groups)) {
        return refuse(c, 403, "STAFF_ONLY", "Staff alerts are for staff.");
      }
      changeSettings(c.var.member, changes);
      return c.json({ success: true, settings: settingsOf(c.var.member) });
    })
    .get("/:id", (c) => {
      const found = find(c.var, c.req.param("id"));
      if (!found) return refuse(c, 404, "NOT_FOUND", "This notification is gone.");
      return c.json({ success: true, notification: showNotification(world, found, c.req.url) });
    })
    .post("/:id/read", (c) => {
      const found = find(c.var, c.req.param("id"));
      if (!found) return refuse(c, 404, "NOT_FOUND", "This notification is gone.");
      found.isRead = true;
      return c.json({ success: true });
    });
}
