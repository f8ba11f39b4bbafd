import { trimmed } from "@/lib/read";
import { DEFAULT_NO_SHOW_HOLD_CENTS, MAX_NO_SHOW_HOLD_CENTS } from "@/shops/booking/booking.rules";
import type { Shop, ShopOffering, World } from "../../world/world";

const same = (one: unknown, other: unknown) => trimmed(one).toLowerCase() === trimmed(other).toLowerCase();

export function priceFor({ cents, vehiclePricing = [] }: ShopOffering, car: { make?: unknown; model?: unknown }) {
  const rows = vehiclePricing.filter(({ make }) => same(make, car.make));
  const row = rows.find(({ model }) => model && same(model, car.model)) ?? rows.find(({ model }) => !model);
  return row?.priceCents ?? cents;
}

export const noShowHoldOf = ({ appointments }: Shop) =>
  Math.min(Math.max(appointments?.noShowHoldCents ?? DEFAULT_NO_SHOW_HOLD_CENTS, 0), MAX_NO_SHOW_HOLD_CENTS);

/** What a code takes off a price, or why it doesn't apply. */
export function judgePromo(world: World, shop: Shop, offering: ShopOffering, priceCents: number, typed: unknown) {
  const promo = world.promoCodes.find(({ shopId, code }) => shopId === shop.id && same(code, typed));
  if (!promo) return { reason: "This shop has no such code." };
  if (promo.endsAt && promo.endsAt < Date.now()) return { reason: "That code has expired." };
  if (offering.kind !== "service" || priceCents === 0) return { reason: "Codes don't apply to this service." };
  return { code: promo.code, discountCents: Math.round((priceCents * promo.percentOff) / 100) };
}
