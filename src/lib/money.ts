/** What a price field keeps of what is typed. Commas stay: some keypads have no point. */
export const keepMoneyChars = (typed: string) => typed.replace(/[^\d.,]/g, "");

/** A last comma before one or two digits is the decimal mark ("12,50"), other commas drop out ("1,250"). */
export const withDecimalPoint = (typed: string) => typed.replace(/,(\d{1,2})$/, ".$1").replace(/,/g, "");

/** The amount that was typed, or null when it is none. */
export function parseMoney(typed: string) {
  const plain = withDecimalPoint(typed.replace(/[\s$]/g, ""));
  return /^(\d+\.?\d*|\.\d+)$/.test(plain) && Number.isFinite(Number(plain)) ? Number(plain) : null;
}

/** The same in whole cents. */
export function parseCents(typed: string) {
  const amount = parseMoney(typed);
  return amount === null ? null : Math.round(amount * 100);
}

/** What a field of digits and points keeps. A comma becomes the point, which some keypads lack. */
export const keepDecimal = (typed: string) => typed.replace(/,/g, ".").replace(/[^\d.]/g, "");

export const keepDigits = (typed: string) => typed.replace(/\D/g, "");
