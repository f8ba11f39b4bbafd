import { list, type Raw, record, text } from "@/lib/read";
import type { Channel } from "@/notifications/notificationPrefs.rules";

export type StaffAlertCategory = { id: string; label: string; description: string; genuine: boolean };
/**
 * The alert categories that an account may subscribe to. The owner receives genuine issues that nobody subscribes to.
 */
export type StaffAlertsMeta = { isOwner: boolean; categories: StaffAlertCategory[] };
/** Values by category id, then by channel. */
export type StaffAlertPrefs = Raw;

/** Null for an account that isn't staff. */
export function staffAlertsMetaOf(staffAlerts: unknown): StaffAlertsMeta | null {
  const sent = record(staffAlerts);
  const categories = list(sent.categories, ({ id, label, description, genuine }) =>
    typeof id === "string" && typeof label === "string"
      ? { id, label, description: text(description), genuine: genuine === true }
      : null,
  );
  return categories.length ? { isOwner: sent.isOwner === true, categories } : null;
}

export const staffAlertPrefsOf = (settings: unknown): StaffAlertPrefs => record(record(settings).staffAlerts);

export const staffAlertOn = (prefs: unknown, categoryId: string, channel: Channel) =>
  record(record(prefs)[categoryId])[channel] === true;

export const setStaffAlertChannel = (
  prefs: unknown,
  categoryId: string,
  channel: Channel,
  on: boolean,
): StaffAlertPrefs => ({
  ...record(prefs),
  [categoryId]: { ...record(record(prefs)[categoryId]), [channel]: on },
});

export const staffAlertUpdate = (categoryId: string, channel: Channel, on: boolean) => ({
  staffAlerts: setStaffAlertChannel({}, categoryId, channel, on),
});
