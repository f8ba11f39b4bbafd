import { trimmed } from "@/lib/read";
import type { Shop, ShopOffering, World } from "../../world/world";

const same = (one: unknown, other: unknown) => trimmed(one).toLowerCase() === trimmed(other).toLowerCase();

export function priceFor({ cents, vehiclePricing = [] }: ShopOffering, car: { make?: unknown; model?: unknown }) {
  const rows = vehiclePricing.filter(({ make }) => same(make, car.make));
  const row = rows.find(({ model }) => model && same(model, car.model)) ?? rows.find(({ model }) => !model);
  return row?.priceCents ?? cents;
}

export const noShowHoldOf = (shop: Shop) => Math.min(Math.max(shop.appointments?.noShowHoldCents ?? 500, 0), 10_000);

/** What a code takes off a price, or why it doesn't apply. */
export function judgePromo(world: World, shop: Shop, offering: ShopOffering, priceCents: number, typed: unknown) {
  const promo = world.promoCodes.find(({ shopId, code }) => shopId === shop.id && same(code, typed));
  if (!promo) return { reason: "This shop has no such code." };
  if (promo.endsAt && promo.endsAt < Date.now()) return { reason: "That code has expired." };
  if (offering.kind !== "service" || priceCents === 0) return { reason: "Codes don't apply to this service." };
  return { code: promo.code, discountCents: Math.round((priceCents * promo.percentOff) / 100) };
}
