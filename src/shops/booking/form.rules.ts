// What the booking form shows for its price, slots and cards.

import type { Raw } from "@/lib/read";
import { twoDigits } from "@/lib/text";
import { todayYmd } from "@/ui/time/days.rules";
import { groupSlots } from "../jobs/appointments.rules";
import { clockTime, dayLabel } from "../times.rules";
import { bookingCharges, bookingMoney, type CarFields } from "./booking.rules";
import {
  type AppointmentSettings,
  type BookingOffering,
  type BookingSlot,
  resolveVehiclePriceCents,
  type SavedCard,
} from "./offerings.rules";

export type Quote = ReturnType<typeof quoteOf>;

/** `discountCents` is the discount that the service returned for an applied code. */
export function quoteOf(
  offering: BookingOffering,
  settings: AppointmentSettings | null,
  car: Pick<CarFields, "make" | "model">,
  discountCents = 0,
) {
  const priceCents = resolveVehiclePriceCents(offering.basePriceCents, offering.vehiclePricing, car);
  const charges = bookingCharges(priceCents, settings);
  const isInspection = offering.kind === "inspection_charge";
  return {
    ...charges,
    priceCents,
    isInspection,
    dueCents: Math.max(0, charges.authorizeCents - (charges.holdOnly ? 0 : discountCents)),
    takesPromo: !isInspection && !charges.holdOnly,
  };
}

export function priceNote(quote: Quote, offering: BookingOffering, make: string) {
  if (quote.holdOnly) return quote.noShowHoldCents ? `${bookingMoney(quote.noShowHoldCents)} no-show hold` : "";
  return make && quote.priceCents !== offering.basePriceCents ? `for your ${make}` : "";
}

export function paymentSentence({ requiresCard, holdOnly, noShowHoldCents }: Quote) {
  if (!requiresCard) return "Free booking — no card needed. Just confirm your slot.";
  return holdOnly
    ? `Free booking — we place a ${bookingMoney(noShowHoldCents)} hold to protect the shop's slot. Show up and it's released; you're never charged.`
    : "Your card is held now and only charged per the policy below.";
}

export function totalLabel({ holdOnly, isInspection }: Quote) {
  if (holdOnly) return "No-show hold (released when you show)";
  return isInspection ? "Diagnostic fee (held now)" : "Total (held now)";
}

export function confirmLabel({ requiresCard, holdOnly, authorizeCents }: Quote, instantBook: boolean) {
  if (requiresCard && holdOnly) return `Book Free — Authorize ${bookingMoney(authorizeCents)} Hold`;
  if (!instantBook) return "Send Booking Request";
  return requiresCard ? "Book And Pay" : "Book Free";
}

/** The price row of the confirmation screen. */
export const bookedPrice = ({ authorizeCents, dueCents, holdOnly, isInspection }: Quote) => ({
  price: authorizeCents > 0 ? bookingMoney(dueCents) : "",
  priceLabel: holdOnly ? "No-show hold" : isInspection ? "Diagnostic fee" : "Total",
});

export const isConfirmed = (answer: Raw) =>
  answer.status === "scheduled" || answer.appointmentConfirmationStatus === "auto_confirmed";

export const slotWhen = (startAt: string) => `${dayLabel(startAt)} · ${clockTime(startAt)}`;

/** Groups the slots by the device's calendar day, "YYYY-MM-DD". */
export const slotDays = (slots: BookingSlot[]) =>
  groupSlots(slots, (startAt) => todayYmd(new Date(startAt))).map(({ day, slots: ofDay }) => ({
    day,
    slots: ofDay.sort((one, other) => one.startAt.localeCompare(other.startAt)),
  }));

export function cardLabel({ brand, last4 = "", expMonth, expYear }: SavedCard) {
  const expiry = expMonth && expYear ? `  exp ${twoDigits(expMonth)}/${String(expYear).slice(-2)}` : "";
  return `${brand?.toUpperCase() || "CARD"} •••• ${last4}${expiry}`;
}

/** `saved` is set after a card was added. If its id is missing, it is the card that isn't in `known`. */
export type CardChoice = { id?: string; saved?: { id: string | null; known: string[] } };

export function chosenCardId(cards: SavedCard[], { id, saved }: CardChoice) {
  const ids = cards.map((card) => card.id);
  const added = saved && ids.find((one) => (saved.id ? one === saved.id : !saved.known.includes(one)));
  return added ?? ids.find((one) => one === id) ?? ids[0];
}
