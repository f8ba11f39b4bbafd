/** Removes characters that a price can't contain while typing. Commas are kept, since some keypads have no point. */
export const keepMoneyChars = (typed: string) => typed.replace(/[^\d.,]/g, "");

/**
 * Treats a comma before the last one or two digits as the decimal mark ("12,50"), and removes other commas ("1,250").
 */
export const withDecimalPoint = (typed: string) => typed.replace(/,(\d{1,2})$/, ".$1").replace(/,/g, "");

/** The typed amount; null when it isn't valid. */
export function parseMoney(typed: string) {
  const plain = withDecimalPoint(typed.replace(/[\s$]/g, ""));
  return /^(\d+\.?\d*|\.\d+)$/.test(plain) && Number.isFinite(Number(plain)) ? Number(plain) : null;
}

/** The typed amount in whole cents; null when it isn't valid. */
export function parseCents(typed: string) {
  const amount = parseMoney(typed);
  return amount === null ? null : Math.round(amount * 100);
}

/** For decimal number fields: turns a comma into a point, which some keypads lack, and removes other characters. */
export const keepDecimal = (typed: string) => typed.replace(/,/g, ".").replace(/[^\d.]/g, "");

export const keepDigits = (typed: string) => typed.replace(/\D/g, "");
