import { isSignedOut, ServiceError } from "@/lib/errors";
import { notificationIdFromParam, STAFF_ALERT_TYPE } from "@/notifications/push/staffAlerts.rules";
import {
  getNotificationById,
  getNotificationSettingsBundle,
  markNotificationRead,
  recountUnread,
} from "@/services/notifications";
import { staffAlertView } from "./alerts.rules";
import { staffAlertsMetaOf } from "./prefs.rules";

/** With the id "push", the alert is built from `title`, `body` and `url`. */
export type AlertParams = { id: string; title: string; body: string; url: string };

async function loadById(id: string) {
  const found = await getNotificationById(id);
  if (found.status === "error") throw new ServiceError("The alert didn't load.");
  if (found.status !== "ok") return null;
  const view = staffAlertView(found.notification);
  if (view && found.notification.isRead === false) void markNotificationRead(id).then(recountUnread);
  return view;
}

async function isStaff() {
  try {
    return !!staffAlertsMetaOf((await getNotificationSettingsBundle()).staffAlerts);
  } catch (error) {
    if (isSignedOut(error)) return false;
    throw error;
  }
}

/** Null when the alert belongs to another account or was deleted. */
export async function loadStaffAlert({ id, title, body, url }: AlertParams) {
  const notificationId = notificationIdFromParam(id);
  if (notificationId) return loadById(notificationId);
  if (id !== "push" || !(await isStaff())) return null;
  return staffAlertView({ type: STAFF_ALERT_TYPE, title, message: body, actionUrl: url });
}
