import { toMs } from "@/lib/read";
import { capitalized, dotted } from "@/lib/text";
import { formatCalendarDate } from "@/ui/time/calendar.rules";
import type { EscrowStatus, MarketOrder } from "./orders.rules";

const DAY = 86_400_000;
export const PURCHASE_HOLD_DAYS = 14;
export const CONFIRM_HOLD_DAYS = 7;

export const SELLER_PAYOUT_RULE =
  "You're paid 14 days after the sale, or 7 days after the buyer confirms receipt, whichever is later.";
export const BUYER_DISPUTE_RULE =
  "You can open a dispute until 14 days after purchase, or 7 days after you confirm receipt, whichever is later. The seller is paid when that window closes.";

type Dated = Partial<Pick<MarketOrder, "createdAt" | "buyerConfirmedReceipt" | "buyerConfirmedAt">> | null | undefined;

export function payoutWindowClosesAt(order: Dated) {
  const created = toMs(order?.createdAt);
  if (!order || created === null) return null;
  const close = created + PURCHASE_HOLD_DAYS * DAY;
  if (!order.buyerConfirmedReceipt || !order.buyerConfirmedAt) return new Date(close);
  const confirmed = toMs(order.buyerConfirmedAt);
  if (confirmed === null) return null;
  return new Date(confirmed < close ? Math.max(close, confirmed + CONFIRM_HOLD_DAYS * DAY) : close);
}

export function isPayoutDue(order: Dated, now = Date.now()) {
  const close = payoutWindowClosesAt(order);
  return close !== null && now >= close.getTime();
}

/** @public */
export const isDisputeWindowOpen = (order: Dated, now = Date.now()) => !isPayoutDue(order, now);

export function payoutDateOf(timeline: Partial<EscrowStatus["timeline"]> | undefined, order: Dated) {
  const ms = toMs(timeline?.payoutAt) ?? payoutWindowClosesAt(order)?.getTime() ?? toMs(timeline?.week2End);
  return ms === null ? null : new Date(ms);
}

export const isReleased = (value: unknown, now = Date.now()) => (toMs(value) ?? Number.POSITIVE_INFINITY) <= now;

export type Step = { title: string; detail: string; done: boolean };

export const IN_TRANSIT = "In transit";
const HOLD = "14 days after purchase, or 7 days after you confirm receipt, whichever is later.";
const NOTIFIED: Step = { title: "Seller notified", detail: "They have 48 hrs to ship and add tracking.", done: true };
const NOT_SHIPPED = "Tracking appears here once shipped.";

export const PREVIEW_STEPS: Step[] = [
  { title: "Payment held", detail: "Your money goes into escrow, not to the seller.", done: true },
  NOTIFIED,
  { title: IN_TRANSIT, detail: NOT_SHIPPED, done: false },
  { title: "Funds released", detail: `${HOLD} Until then you can open a dispute.`, done: false },
];

/** Also used as the first sentence of the dispute sheet. */
export const DISPUTE_HOLD = "The money stays held while this is looked at — it won't release on the usual timer.";

const dayOf = (date: Date | string) => formatCalendarDate(date, { month: "short", day: "numeric" }, "en-CA");

/** Whether the order ended without a sale, so that its payment is no longer held for the seller. */
export const isCalledOff = (order: MarketOrder | null) => order?.status === "cancelled" || order?.status === "refunded";

function release(escrow: EscrowStatus | null, order: MarketOrder | null): Omit<Step, "title"> {
  if (isCalledOff(order)) return { detail: `This order was ${order?.status}.`, done: false };
  if (escrow?.currentPhase === "disputed") return { detail: DISPUTE_HOLD, done: false };
  if (escrow?.currentPhase === "completed" || isReleased(escrow?.timeline.fundsReleasedAt || order?.fundsReleasedAt))
    return { detail: "Complete — the dispute window has closed and the funds go to the seller.", done: true };
  const date = payoutDateOf(escrow?.timeline, order);
  if (!date) return { detail: HOLD, done: false };
  const detail =
    escrow?.buyerConfirmed || order?.buyerConfirmedReceipt
      ? `You confirmed receipt. The seller is paid ${dayOf(date)}; until then you can still open a dispute.`
      : `The seller is paid ${dayOf(date)} (later if you confirm receipt after day 7). Until then you can open a dispute.`;
  return { detail, done: false };
}

export const phaseSteps = (escrow: EscrowStatus | null, order: MarketOrder | null): Step[] => [
  {
    title: "Payment held",
    detail: capitalized(dotted(order?.paidAt && `Paid ${dayOf(order.paidAt)}`, !isCalledOff(order) && "in escrow")),
    done: true,
  },
  NOTIFIED,
  {
    title: IN_TRANSIT,
    detail: order?.trackingNumber ? `${order.carrier || "Carrier"} · ${order.trackingNumber}` : NOT_SHIPPED,
    done: order?.status === "shipped" || order?.status === "delivered",
  },
  { title: "Funds released", ...release(escrow, order) },
];
