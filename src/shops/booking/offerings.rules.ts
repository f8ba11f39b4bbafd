// A shop's bookable services, as its page and the booking flow read them from the provider record.
import { filled, isRecord, lowered, numeric, type Raw, record, records, text, urlOf } from "@/lib/read";

export type Offering = {
  id: string;
  name: string;
  description?: string;
  category?: string;
  priceCents: number;
  kind: "service" | "inspection";
  estimatedDurationMins?: number;
  instantBook: boolean;
};

export type BookingOffering = Pick<Offering, "id" | "name" | "description" | "category" | "instantBook"> & {
  kind: "service_charge" | "inspection_charge";
  basePriceCents: number;
  vehiclePricing?: Raw[];
  durationMins: number;
};

/** The settings as the shop saved them: every field is optional, and its default is applied where it is read. */
export type AppointmentSettings = Raw;

export type BookingShop = {
  id: string;
  businessName: string;
  avatar: string | null;
  status?: string;
  settings: AppointmentSettings | null;
  offerings: BookingOffering[];
};

export type BookingSlot = { startAt: string; remainingCapacity?: number };

export type SavedCard = { id: string; brand?: string; last4?: string; expMonth?: number; expYear?: number };

export type PromoCheck = { valid?: boolean; discountCents?: number; promo?: { code?: string }; reason?: string };

export function providerOf(body: Raw): Raw {
  const data = record(body.data);
  return record(body.serviceProvider ?? data.provider ?? (data.id ? data : body.id ? body : null));
}

function chargesOf(provider: Raw) {
  const { serviceCharges, inspectionCharges } = record(provider.servicePricing);
  const read = (charges: unknown, kind: Offering["kind"]) =>
    records(charges)
      .filter(({ id }) => id)
      .map((charge) => ({ charge, offering: toOffering(charge, kind) }));
  return [...read(serviceCharges, "service"), ...read(inspectionCharges, "inspection")];
}

const toOffering = (charge: Raw, kind: Offering["kind"]): Offering => ({
  id: String(charge.id),
  name: text(charge.name) || (kind === "service" ? "Service" : "Inspection"),
  description: text(charge.description) || undefined,
  category: text(charge.category) || undefined,
  priceCents: numeric(kind === "service" ? charge.flatPriceCents : charge.feeCents) ?? 0,
  kind,
  estimatedDurationMins: numeric(charge.estimatedDurationMins) ?? undefined,
  instantBook: !!charge.instantBook,
});

/** Includes charges without an `active` field, which `toBookingShop` leaves out. */
export const offeringsOf = (provider: Raw) =>
  chargesOf(provider)
    .filter(({ charge }) => charge.active !== false)
    .map(({ offering }) => offering);

export function toBookingShop(provider: Raw): BookingShop | null {
  if (!provider.id) return null;
  const { appointmentSettings } = record(provider.servicePricing);
  const defaults = record(appointmentSettings);
  const offerings = chargesOf(provider)
    .filter(({ charge }) => charge.active === true)
    .map(({ charge, offering: { kind, priceCents, estimatedDurationMins, ...offering } }): BookingOffering => {
      const isService = kind === "service";
      const usualMins = isService ? defaults.defaultServiceDurationMins : defaults.defaultInspectionDurationMins;
      return {
        ...offering,
        kind: isService ? "service_charge" : "inspection_charge",
        basePriceCents: priceCents,
        vehiclePricing: isService && Array.isArray(charge.vehiclePricing) ? records(charge.vehiclePricing) : undefined,
        durationMins: estimatedDurationMins ?? numeric(usualMins) ?? 60,
      };
    });
  return {
    id: String(provider.id),
    businessName: text(provider.businessName) || "Shop",
    avatar: filled(provider.avatar) ?? filled(urlOf(Array.isArray(provider.gallery) && provider.gallery[0])),
    status: text(provider.status) || undefined,
    settings: isRecord(appointmentSettings) ? appointmentSettings : null,
    offerings,
  };
}

/** The first price for the car's model, else the first for its make, else the base price. */
export function resolveVehiclePriceCents(
  baseCents: number,
  vehiclePricing: Raw[] | undefined,
  car: { make?: string; model?: string },
) {
  const ofMake = (vehiclePricing ?? []).filter(({ make }) => lowered(make) && lowered(make) === lowered(car.make));
  const namesModel = ({ model, modelId }: Raw) => !!(model || modelId);
  const ofModel = ofMake.find((row) => namesModel(row) && lowered(row.model) === lowered(car.model));
  const prices = [ofModel?.priceCents, ofMake.find((row) => !namesModel(row))?.priceCents];
  return Number(prices.find(Number.isInteger) ?? baseCents);
}

/** Formats cents as whole dollars, for the shop page's booking bar. */
export const fmtCents = (cents: number) => `$${Math.round(cents / 100).toLocaleString("en-CA")}`;
