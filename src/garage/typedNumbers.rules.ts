import { keepDigits } from "@/lib/money";

/** A stored number as the text of its field. */
export const numberText = (stored: unknown) =>
  typeof stored === "number" || typeof stored === "string" ? String(stored) : "";

/**
 * Reads the digits of a field as a number; undefined for an empty field. An unedited field returns `stored` itself,
 * because the digits of 369.5 would give 3695.
 */
export function typedNumber(typed: string, stored?: unknown) {
  if (!typed.trim()) return undefined;
  if (typed === numberText(stored)) return storedNumber(stored) ?? 0;
  return Number(keepDigits(typed));
}

/** A stored number, which may be a text such as "84,500". Zero and invalid values become undefined. */
export function storedNumber(stored: unknown) {
  const amount = typeof stored === "string" ? Number(stored.replace(/[^\d.]/g, "")) : stored;
  return typeof amount === "number" && Number.isFinite(amount) && amount !== 0 ? amount : undefined;
}
