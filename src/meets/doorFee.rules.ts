import { withDecimalPoint } from "@/lib/money";
import { numeric, oneOf, record, text, trimmed } from "@/lib/read";
import { groupDigits } from "@/lib/text";
import type { MaybeMeet } from "./meet.rules";

// How guests pay for entry: with a ticket, at the door or not at all. Amounts are in whole currency units: 10 is ten
// dollars.

export const DOOR_CURRENCIES = ["CAD", "USD", "EUR", "GBP", "AUD", "NZD", "MXN"] as const;
export const DOOR_FEE_MAX = 1000;

export type DoorCurrency = (typeof DOOR_CURRENCIES)[number];
export type DoorPrice = { amount: number; currency: DoorCurrency | null };
export type EntryMode = "ticketed" | "door" | "free";

const toCents = (amount: number) => Math.round(amount * 100);
const sellsElsewhere = (meet: MaybeMeet) => text(meet?.externalTicketUrl) !== "";

export function doorPriceOf(meet: MaybeMeet): DoorPrice | null {
  const { amount, currency } = record(meet?.doorPrice);
  const fee = numeric(amount) ?? 0;
  if (sellsElsewhere(meet) || fee <= 0) return null;
  return { amount: toCents(fee) / 100, currency: oneOf(DOOR_CURRENCIES, currency) };
}

/** Reads `doorPrice`, or the older `price` field. */
export function doorFee(meet: MaybeMeet) {
  if (sellsElsewhere(meet)) return null;
  const price = numeric(meet?.price) ?? 0;
  return doorPriceOf(meet)?.amount ?? (price > 0 ? price : null);
}

export const doorCurrencyOf = (meet: MaybeMeet) => doorPriceOf(meet)?.currency ?? null;

/** "$10 CAD", "€5", "$12.50". */
export function fmtDoorFee(amount: number, currency: string | null = null) {
  const cents = toCents(Math.abs(amount));
  const digits = groupDigits(Math.floor(cents / 100)) + (cents % 100 ? `.${String(cents % 100).padStart(2, "0")}` : "");
  if (currency === "EUR") return `€${digits}`;
  if (currency === "GBP") return `£${digits}`;
  return currency ? `$${digits} ${currency}` : `$${digits}`;
}

export function doorFeeShort(meet: MaybeMeet) {
  const fee = doorFee(meet);
  return fee === null ? null : `${fmtDoorFee(fee, doorCurrencyOf(meet))} at the door`;
}

export function doorFeeLine(meet: MaybeMeet) {
  const short = doorFeeShort(meet);
  return short && `Entry: ${short}`;
}

export const isTicketedRow = (meet: MaybeMeet) =>
  meet?.ticketingEnabled === true || meet?.isPaidEvent === true || sellsElsewhere(meet);

export function entryModeOf(meet: MaybeMeet): EntryMode {
  if (isTicketedRow(meet)) return "ticketed";
  return doorFee(meet) === null ? "free" : "door";
}

export const isFreeEntry = (meet: MaybeMeet) => entryModeOf(meet) === "free";

// The fields of the host's forms.

/** An empty field means 0. */
export function parseDoorFeeInput(typed: string | null | undefined): { value: number } | { error: string } {
  const fee = trimmed(typed).replace(/^\$/, "").trim();
  const amount = withDecimalPoint(fee);
  if (!amount) return { value: 0 };
  // Thousands are above the maximum, so a point before three digits is a mistake.
  if (/\.\d{3}$/.test(fee) || !/^(\d+(\.\d{0,2})?|\.\d\d?)$/.test(amount)) {
    return { error: "Entry fee at the door should be a dollar amount, like 10 or 12.50." };
  }
  const value = toCents(Number(amount)) / 100;
  if (!Number.isFinite(value)) return { error: "Entry fee at the door can’t be negative." };
  return value > DOOR_FEE_MAX
    ? { error: `Entry fee at the door can be at most ${fmtDoorFee(DOOR_FEE_MAX)}.` }
    : { value };
}

export function doorFeeInputText(meet: MaybeMeet) {
  const fee = doorFee(meet);
  return fee === null ? "" : fee.toFixed(Number.isInteger(fee) ? 0 : 2);
}

const COUNTRIES: [DoorCurrency, string][] = [
  ["USD", "us,usa,united states,united states of america"],
  ["GBP", "uk,gb,united kingdom,great britain,england,scotland,wales"],
  ["AUD", "au,australia"],
  ["NZD", "nz,new zealand"],
  ["MXN", "mx,mexico,méxico"],
  [
    "EUR",
    "de,germany,fr,france,it,italy,es,spain,nl,netherlands,ie,ireland,be,belgium,at,austria,pt,portugal,fi,finland",
  ],
];

export function defaultDoorCurrency(country: unknown): DoorCurrency {
  const name = trimmed(country).toLowerCase();
  return COUNTRIES.find(([, names]) => names.split(",").includes(name))?.[0] ?? "CAD";
}

export type DoorPayload = { doorPrice: { amount: number; currency: DoorCurrency } | null; price: number };

/** The two fields that are saved with the meet. Every mode except "door" clears the fee. */
export function doorPayload(mode: string, typed: string, currency: unknown): DoorPayload | { error: string } {
  if (mode !== "door") return { doorPrice: null, price: 0 };
  const parsed = parseDoorFeeInput(typed);
  if ("error" in parsed) return parsed;
  if (parsed.value <= 0) return { error: "Enter the price at the door, like 10 or 12.50 — or pick Free." };
  return {
    doorPrice: { amount: parsed.value, currency: oneOf(DOOR_CURRENCIES, currency) ?? "CAD" },
    price: parsed.value,
  };
}
