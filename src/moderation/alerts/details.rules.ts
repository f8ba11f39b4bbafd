import { isRecord, type Raw, record, records, text } from "@/lib/read";

/** Labels of known facts, in the order of their rows. Other facts follow in the order received. */
const DETAIL_LABELS = new Map(
  Object.entries({
    alarm: "Alarm",
    metric: "Metric",
    threshold: "Threshold",
    statistic: "Statistic",
    windowMinutes: "Alarm window",
    changedAt: "Fired at",
    cause: "Likely cause",
    reason: "Reason",
    contentType: "Content type",
    contentId: "Content ID",
    reportId: "Report ID",
    findingType: "Finding",
    severity: "Severity",
    findingId: "Finding ID",
    region: "Region",
    updatedAt: "Updated at",
    amountCents: "Amount",
    transactionId: "Transaction ID",
    ticketId: "Ticket ID",
    disputeId: "Dispute ID",
    stripeDisputeId: "Stripe dispute ID",
    refundId: "Refund ID",
    payoutId: "Payout ID",
    chargeId: "Charge ID",
    paymentIntentId: "Payment intent ID",
    failureCode: "Failure code",
    failureReason: "Failure reason",
    jobId: "Job ID",
    eventId: "Event ID",
    clubId: "Club ID",
    refundFailures: "Refunds failed",
    manualRefunds: "Manual refunds needed",
  }),
);
const DETAIL_ORDER = [...DETAIL_LABELS.keys()];

/** Keys that only affect how other facts are displayed. */
const DETAIL_RESERVED_KEYS = ["kind", "top", "comparison", "currency", "topWindowMinutes"];
const DETAIL_KEY = /^[a-z][A-Za-z0-9]{0,39}$/;
const CODE_KEYS = ["contentType", "reason", "failureCode", "failureReason"];
const TOP_ITEMS = 5;

const ALARM_CAUSE_LABELS = new Map([
  ["ImportModuleError", "A missing module (a bad deploy)"],
  ["AccessDenied", "A permissions (IAM) failure"],
]);

export type DetailRow = { key: string; label: string; value: string };
export type DetailTop = { label: string; items: { name: string; count: number }[] };

/** "payoutId" becomes "Payout ID". */
export function keyLabel(key: string) {
  const words = key
    .replace(/([a-z0-9])([A-Z])/g, "$1 $2")
    .toLowerCase()
    .split(" ");
  const label = words.map((word) => (word === "id" ? "ID" : word)).join(" ");
  return label.charAt(0).toUpperCase() + label.slice(1);
}
/** @alias */
export const humanize = keyLabel;

export const minutes = (count: number) => `${count} min`;

export function alertAmount(cents: number, currency: unknown) {
  const amount = (cents / 100).toFixed(2);
  return /^[a-z]{3}$/i.test(text(currency)) ? `${amount} ${text(currency).toUpperCase()}` : amount;
}
/** @alias */
export const money = alertAmount;

function numberFact(key: string, value: number, { currency, comparison }: Raw) {
  if (key === "windowMinutes") return minutes(value);
  if (key === "amountCents") return alertAmount(value, currency);
  return key === "threshold" && /^[<>]=?$/.test(text(comparison)) ? `${comparison} ${value}` : String(value);
}

/** The text of one fact; null when it isn't displayed. */
export function factText(key: string, value: unknown, details: Raw) {
  if (typeof value === "boolean") return value ? "Yes" : "No";
  if (typeof value === "number") return Number.isFinite(value) ? numberFact(key, value, details) : null;
  const said = text(value).trim();
  if (!said) return null;
  if (key === "cause") return ALARM_CAUSE_LABELS.get(said) ?? said;
  return CODE_KEYS.includes(key) ? said.replaceAll("_", " ") : said;
}

export function detailRows(details: unknown): DetailRow[] {
  const facts = record(details);
  const sent = Object.keys(facts).filter((key) => DETAIL_KEY.test(key) && !DETAIL_RESERVED_KEYS.includes(key));
  const keys = [...DETAIL_ORDER.filter((key) => sent.includes(key)), ...sent.filter((key) => !DETAIL_LABELS.has(key))];
  return keys.flatMap((key) => {
    const value = factText(key, facts[key], facts);
    return value === null ? [] : { key, label: DETAIL_LABELS.get(key) ?? keyLabel(key), value };
  });
}

export function detailTop(details: unknown): DetailTop | null {
  if (!isRecord(details)) return null;
  const items = records(details.top)
    .filter(({ name, count }) => text(name) && Number.isFinite(count))
    .slice(0, TOP_ITEMS)
    .map(({ name, count }) => ({ name: text(name), count: Number(count) }));
  if (!items.length) return null;
  const span = details.topWindowMinutes;
  const suffix = typeof span === "number" && span > 0 ? `, last ${minutes(span)}` : "";
  const subject = details.kind === "lambda_alarm" ? `${text(details.metric, "Count")} by function` : "Top";
  return { label: subject + suffix, items };
}
