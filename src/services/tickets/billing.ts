import type { ActionSignal } from "@/lib/deadline";
import { isRecord, list, numeric, type Raw, record, text, withTexts } from "@/lib/read";
import { encoded } from "@/lib/url";
import { ticketsRequest } from "./request";

type AddressText = "firstName" | "lastName" | "address" | "city" | "state" | "zipCode";

/** Further fields stay as the service sent them. */
export type SavedAddress = Raw & { [Field in AddressText]?: string } & { addressId: string; isDefault?: boolean };

const readAddress = (raw: Raw) =>
  text(raw.addressId)
    ? (withTexts(raw, "firstName", "lastName", "address", "city", "state", "zipCode") as SavedAddress)
    : null;

export async function getSavedAddresses() {
  const body = await ticketsRequest("/addresses");
  return list(body.addresses ?? body.data, readAddress);
}

/** @public */
export async function createSavedAddress(address: object, signal?: ActionSignal) {
  const body = await ticketsRequest("/addresses", { method: "POST", body: address, signal });
  const stored = body.address ?? body.data;
  return isRecord(stored) ? readAddress(stored) : null;
}

export async function removeSavedAddress(addressId: string, signal?: ActionSignal) {
  await ticketsRequest(`/addresses/${encoded(addressId)}`, { method: "DELETE", signal });
}

function readCard(raw: Raw) {
  const card = record(raw.card);
  return {
    id: text(raw.id),
    brand: text(card.brand) || "card",
    last4: text(card.last4) || "••••",
    expMonth: numeric(card.exp_month) ?? 0,
    expYear: numeric(card.exp_year) ?? 0,
    isDefault: Boolean(raw.isDefault ?? raw.is_default),
  };
}

export type SavedCard = ReturnType<typeof readCard>;

export async function getSavedCards() {
  const body = await ticketsRequest("/payment-methods");
  return list(body.payment_methods ?? body.paymentMethods ?? body.data, readCard).filter(({ id }) => id);
}

export async function removeSavedCard(id: string, signal?: ActionSignal) {
  await ticketsRequest(`/payment-methods/${encoded(id)}`, { method: "DELETE", signal });
}

export async function makeCardDefault(id: string, signal?: ActionSignal) {
  await ticketsRequest(`/payment-methods/${encoded(id)}`, { method: "PUT", body: { isDefault: true }, signal });
}
