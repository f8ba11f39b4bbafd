import { type Raw, record, text } from "@/lib/read";

/** `item` is the listing, or empty when it no longer exists. */
export type CartLine = { itemId: string; quantity: number; item: Raw };
export type CartTotals = Record<"subtotal" | "shipping" | "tax" | "total", number | null>;

export type SellerGroup = {
  sellerId: string;
  sellerName: string;
  verified: boolean;
  city: string;
  lines: CartLine[];
  subtotal: number;
  shipping: number;
  shippingFree: boolean;
};

const amountOf = (value: unknown) => Number(value) || 0;

export const readCartLine = ({ itemId, quantity, item }: Raw): CartLine | null =>
  itemId ? { itemId: String(itemId), quantity: amountOf(quantity), item: record(item) } : null;

export function lineSeller({ item }: CartLine) {
  const info = record(item.sellerInfo);
  const seller = record(item.seller);
  const name = text(info.displayName) || text(info.username) || text(seller.name) || "Seller";
  return { id: String(item.sellerId || name), name, verified: Boolean(info.verified ?? seller.verified) };
}

export const lineTotal = ({ item, quantity }: CartLine) => amountOf(item.price) * quantity;

export const itemCount = (lines: readonly CartLine[]) => lines.reduce((count, { quantity }) => count + quantity, 0);

/** Groups lines by seller. Each seller charges shipping once: the highest cost among their lines. */
export function groupBySeller(lines: readonly CartLine[]) {
  const groups = new Map<string, SellerGroup>();
  for (const line of lines) {
    const { id, name, verified } = lineSeller(line);
    const { city, state } = record(line.item.location);
    const group = groups.get(id) ?? {
      sellerId: id,
      sellerName: name,
      verified,
      city: [text(city), text(state)].filter(Boolean).join(", "),
      lines: [],
      subtotal: 0,
      shipping: 0,
      shippingFree: true,
    };
    groups.set(id, group);
    group.lines.push(line);
    group.subtotal += lineTotal(line);
    const { available, freeShipping, localPickupOnly, cost } = record(line.item.shipping);
    if (available === true && freeShipping !== true && localPickupOnly !== true) {
      group.shippingFree = false;
      group.shipping = Math.max(group.shipping, amountOf(cost));
    }
  }
  return [...groups.values()];
}

/** The service's totals. Missing ones are calculated here. */
export function cartSummary(groups: readonly SellerGroup[], totals: CartTotals | null | undefined) {
  const sum = (part: "subtotal" | "shipping") => groups.reduce((amount, group) => amount + group[part], 0);
  const subtotal = totals?.subtotal ?? sum("subtotal");
  const shipping = totals?.shipping ?? sum("shipping");
  const tax = totals?.tax ?? 0;
  return { subtotal, shipping, tax, total: totals?.total ?? subtotal + shipping + tax };
}

export function initialsOf(name: string) {
  const words = name.split(/\s+/).filter(Boolean).slice(0, 2);
  return words.map(([first = ""]) => first.toUpperCase()).join("") || "?";
}

/** Formats an amount for the cart: "$1234.50", without digit grouping. */
export const dollarsText = (amount: unknown) => `$${amountOf(amount).toFixed(2)}`;
/** @alias */
export const money = dollarsText;
