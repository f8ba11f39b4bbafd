import { filled, isRecord, oneOf, type Raw, record, text } from "@/lib/read";
import { counted } from "@/lib/text";
import { STAFF_ALERT_TYPE, staffAdminUrl } from "@/notifications/push/staffAlerts.rules";
import { detailRows, detailTop, keyLabel } from "./details.rules";
import { targetOf } from "./links.rules";

/** `severity` is the default for alerts that have none. */
export const STAFF_ALERT_CATEGORIES = {
  reports: { label: "Reports", icon: "flag-outline", severity: "genuine" },
  support: { label: "Support", icon: "help-buoy-outline", severity: "genuine" },
  money: { label: "Money", icon: "cash-outline", severity: "genuine" },
  business: { label: "Business", icon: "briefcase-outline", severity: "genuine" },
  crashes: { label: "Crashes & errors", icon: "bug-outline", severity: "genuine" },
  abnormal: { label: "Abnormal activity", icon: "pulse-outline", severity: "genuine" },
  site_down: { label: "Site down", icon: "cloud-offline-outline", severity: "genuine" },
  signups: { label: "New signups", icon: "person-add-outline", severity: "routine" },
  bookings: { label: "New bookings", icon: "calendar-outline", severity: "routine" },
  official_follows: { label: "New followers of Zentrova", icon: "people-outline", severity: "routine" },
  official_engagement: { label: "Likes & comments on official posts", icon: "heart-outline", severity: "routine" },
} as const;

const NEEDS_ATTENTION_PREFIX = "Needs attention: ";

/** One alert that summarises a burst of alerts. */
export type StaffAlertSummary = { count: number; sentFirst: number; windowMinutes: number };
export type StaffAlertView = NonNullable<ReturnType<typeof staffAlertView>>;

function categoryOf(id: string) {
  if (Object.hasOwn(STAFF_ALERT_CATEGORIES, id))
    return STAFF_ALERT_CATEGORIES[id as keyof typeof STAFF_ALERT_CATEGORIES];
  return { label: keyLabel(id) || "Staff alert", icon: "alert-circle-outline", severity: "routine" } as const;
}

function plainTitle(title: string) {
  const plain = title.startsWith(NEEDS_ATTENTION_PREFIX) ? title.slice(NEEDS_ATTENTION_PREFIX.length) : title;
  return plain || "Staff alert";
}

function firedAtOf({ createdAt, createdAtTimestamp }: Raw) {
  if (!Number.isNaN(Date.parse(text(createdAt)))) return text(createdAt);
  const date = new Date(typeof createdAtTimestamp === "number" ? createdAtTimestamp : Number.NaN);
  return Number.isNaN(date.getTime()) ? null : date.toISOString();
}

const orZero = (value: unknown) => (typeof value === "number" ? value : 0);

const summaryOf = ({ summary, count, sentFirst, windowMinutes }: Raw): StaffAlertSummary | null =>
  summary === true && typeof count === "number"
    ? { count, sentFirst: orZero(sentFirst), windowMinutes: orZero(windowMinutes) }
    : null;

/** The data that the alert's screen renders; null when the notification isn't a staff alert. */
export function staffAlertView(notification: unknown) {
  if (!isRecord(notification) || notification.type !== STAFF_ALERT_TYPE) return null;
  const metadata = record(notification.metadata);
  const category = text(metadata.category);
  const usual = categoryOf(category);
  const severity = oneOf(["routine", "genuine"] as const, metadata.severity) ?? usual.severity;
  const rows = detailRows(metadata.details);
  const top = detailTop(metadata.details);
  return {
    category,
    categoryLabel: usual.label,
    icon: usual.icon,
    severity,
    severityLabel: severity === "genuine" ? "Needs attention" : "Routine",
    title: filled(metadata.alertTitle) ?? plainTitle(text(notification.title)),
    body: filled(metadata.alertBody) ?? text(notification.message),
    firedAt: firedAtOf(notification),
    summary: summaryOf(metadata),
    rows,
    top,
    adminUrl: staffAdminUrl(text(metadata.adminUrl, text(notification.actionUrl))),
    target: targetOf(metadata.target),
    test: metadata.test === true,
    hasDetails: rows.length > 0 || top !== null,
  };
}

export function summaryLine(summary: StaffAlertSummary | null) {
  if (!summary || !(summary.count > 0)) return null;
  const { count, sentFirst, windowMinutes } = summary;
  const span = windowMinutes >= 60 ? "the last hour" : `${windowMinutes} minutes`;
  const first = sentFirst > 0 ? ` (after the first ${sentFirst} were sent one by one)` : "";
  return `This summary stands for ${counted(count, "alert")} in ${span}${first}.`;
}

export function firedLabel(iso: string | null) {
  const time = Date.parse(iso ?? "");
  return Number.isNaN(time)
    ? null
    : new Date(time).toLocaleString(undefined, { dateStyle: "medium", timeStyle: "short" });
}
