import { withDecimalPoint } from "@/lib/money";

const grouped = (amount: number, least: number, most: number) =>
  `$${amount.toLocaleString("en-CA", { minimumFractionDigits: least, maximumFractionDigits: most })}`;

/** For checkout and orders: "$1,234.50", and a dash for a missing amount. */
export const fmtMoney = (amount: unknown) =>
  typeof amount === "number" && Number.isFinite(amount) ? grouped(amount, 2, 2) : "—";

/** For the seller's screens and feelers: "$1,234.5". */
export const dollars = (amount: number, mostDecimals = 3) => grouped(amount, 0, mostDecimals);

/** The number at the start of a typed price; 0 when there is none. */
export function leadingAmount(typed: string) {
  const amount = Number.parseFloat(withDecimalPoint(typed.replace(/\s/g, "")));
  return Number.isFinite(amount) ? amount : 0;
}

/** Suggested offers as percentages of the asking price, in whole dollars. */
export const quickAmounts = (ask: number | null, percents: number[]) =>
  ask ? [...new Set(percents.map((percent) => Math.round((ask * percent) / 100)))] : [];

export function offerProblem(amount: number, ask: number | null) {
  if (!(amount > 0)) return "Enter an amount first.";
  const least = ((ask ?? 0) * 60) / 100;
  // Rounded up, so that the suggested amount itself is accepted.
  return amount < least
    ? `Offers under 60% of the asking price are auto-declined. Try $${Math.ceil(least)} or more.`
    : null;
}

export function counterProblem(amount: number, offered: number, ask: number) {
  if (!(amount > 0)) return "Enter an amount first.";
  if (amount <= offered) return `A counter has to be above their ${dollars(offered)}.`;
  return ask > 0 && amount > ask ? "You can’t counter above your own asking price." : null;
}
