import { normalizeMeetAlerts } from "@/account/settings/meetAlerts.rules";
import { isRecord, type Raw, record } from "@/lib/read";
import { STAFF_ALERT_CATEGORIES } from "@/moderation/alerts/alerts.rules";
import { staffAlertOn } from "@/moderation/alerts/prefs.rules";
import { NOTIFICATION_PREF_ROWS, prefOn } from "@/notifications/notificationPrefs.rules";
import type { Member, Notification, NotificationSettings } from "../../world/world";
import { hasStaffGroup } from "../staff";

export type StaffCategory = keyof typeof STAFF_ALERT_CATEGORIES;

const DESCRIPTIONS: Record<StaffCategory, string> = {
  reports: "A member reports content",
  support: "A member writes to support",
  money: "Disputes, failed refunds and payouts",
  business: "Shops and organizers waiting for a decision",
  crashes: "The app or a service fails",
  abnormal: "Unusual traffic and security findings",
  site_down: "The site stops answering",
  signups: "Someone joins",
  bookings: "Someone books a shop",
  official_follows: "Someone follows the official account",
  official_engagement: "Reactions to what the official account posts",
};

/** The categories that these groups may follow; null for whoever isn't staff. */
export function staffAlertsFor(groups: string[]) {
  if (!hasStaffGroup(groups)) return null;
  const categories = Object.entries(STAFF_ALERT_CATEGORIES).map(([id, { label, severity }]) => ({
    id,
    label,
    description: DESCRIPTIONS[id as StaffCategory],
    genuine: severity === "genuine",
  }));
  return { isOwner: groups.includes("Admins"), categories };
}

export const settingsOf = (member: Member): NotificationSettings => member.notificationPreferences ?? {};

const switchesOf = (sent: unknown, keys: string[]) =>
  Object.fromEntries(Object.entries(record(sent)).filter(([key, on]) => keys.includes(key) && typeof on === "boolean"));

/** Applies the settings that were sent, and ignores unknown ones. The others stay as they are. */
export function changeSettings(member: Member, changes: Raw) {
  const settings = { ...settingsOf(member) };
  const types = NOTIFICATION_PREF_ROWS.map(({ key }) => key);
  for (const channel of ["email", "push"] as const) {
    if (channel in changes)
      settings[channel] = { ...record(settings[channel]), ...switchesOf(changes[channel], types) };
  }
  if (isRecord(changes.meets)) settings.meets = normalizeMeetAlerts({ ...record(settings.meets), ...changes.meets });
  const { level } = record(changes.clubChat);
  if (level === "all" || level === "mentions" || level === "off") settings.clubChat = { level };
  for (const [id, channels] of Object.entries(record(changes.staffAlerts))) {
    if (!Object.hasOwn(DESCRIPTIONS, id)) continue;
    const held = record(settings.staffAlerts);
    settings.staffAlerts = { ...held, [id]: { ...record(held[id]), ...switchesOf(channels, ["email", "push"]) } };
  }
  member.notificationPreferences = settings;
}

/** The switch for each type of notification; the first match counts. Types without a switch are always pushed. */
const SWITCHES: [RegExp, string][] = [
  [/^like/, "likes"],
  [/^comment/, "comments"],
  [/^mention/, "mentions"],
  [/^followed_host_meet$/, "hostMeets"],
  [/^follow/, "follows"],
  [/^message/, "messages"],
  [/^meet_nearby$/, "meetsNearby"],
  [/^meets_weekend$/, "meetsWeekend"],
  [/^event_reminder$/, "eventReminders"],
  [/ticket/, "tickets"],
  [/^(meet|event|club_event)/, "events"],
  [/^(booking|estimate|dropoff|job|service)/, "bookings"],
  [/^offer/, "offers"],
  [/^(order|purchase)/, "orders"],
  [/^sale/, "sales"],
  [/^nudge/, "tips"],
  [/^system$/, "system"],
  [/^security$/, "security"],
];

export function wantsPush(member: Member, { type, metadata }: Notification) {
  const settings = settingsOf(member);
  if (type === "staff_alert") return staffAlertOn(settings.staffAlerts, String(metadata?.category), "push");
  const [, key] = SWITCHES.find(([pattern]) => pattern.test(type)) ?? [];
  const row = NOTIFICATION_PREF_ROWS.find((one) => one.key === key);
  return !row || prefOn(settings.push, row);
}
