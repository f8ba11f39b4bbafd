import { keepDigits } from "@/lib/money";

/** A stored number as its field shows it. */
export const numberText = (stored: unknown) =>
  typeof stored === "number" || typeof stored === "string" ? String(stored) : "";

/**
 * The number formed by a field's digits; undefined for an empty field. A field that still shows `stored` gives that
 * number back, or saving an untouched 369.5 would make it 3695.
 */
export function typedNumber(typed: string, stored?: unknown) {
  if (!typed.trim()) return undefined;
  if (typed === numberText(stored)) return storedNumber(stored) ?? 0;
  return Number(keepDigits(typed));
}

/** A stored amount, which may be a text such as "84,500". Zero and unreadable values count as none. */
export function storedNumber(stored: unknown) {
  const amount = typeof stored === "string" ? Number(stored.replace(/[^\d.]/g, "")) : stored;
  return typeof amount === "number" && Number.isFinite(amount) && amount !== 0 ? amount : undefined;
}
