import { numeric } from "@/lib/read";

export const ORDER_MAX_TICKETS = 20;

/** A `max` of 0 means that the tier can't be bought. */
export type TicketQtyBounds = { min: number; max: number };

type Limits = { capacity?: unknown; sold?: unknown; minPerOrder?: unknown; maxPerCustomer?: unknown };
type Remaining = number | null | undefined;

const figure = (value: unknown) => numeric(value) ?? 0;

/** Null when the tier has no limit. */
export function tierRemaining(tier: Limits, remaining?: Remaining) {
  if (Number.isFinite(remaining)) return Math.max(0, Number(remaining));
  return figure(tier.capacity) > 0 ? Math.max(0, figure(tier.capacity) - figure(tier.sold)) : null;
}

export function ticketQtyBounds(tier: Limits, remaining?: Remaining): TicketQtyBounds {
  const min = Math.max(1, figure(tier.minPerOrder));
  const perMember = figure(tier.maxPerCustomer) > 0 ? figure(tier.maxPerCustomer) : ORDER_MAX_TICKETS;
  const max = Math.min(ORDER_MAX_TICKETS, perMember, remaining ?? ORDER_MAX_TICKETS);
  return { min, max: max < min ? 0 : max };
}

export function qtyUp(quantity: number, { min, max }: TicketQtyBounds) {
  if (max <= 0) return 0;
  return quantity < min ? min : Math.min(max, quantity + 1);
}

/** Decreasing the quantity below the minimum removes the tier from the order. */
export const qtyDown = (quantity: number, { min }: TicketQtyBounds) => (quantity - 1 < min ? 0 : quantity - 1);
