import type { VehicleRestriction } from "@/garage/restrictions/restrictions.rules";
import { FORMER_MEMBER_NAME } from "@/identity/standing.rules";
import { asText, isRecord, list, numeric, oneOf, type Raw, record, records, text, texts } from "@/lib/read";
import type { Audience } from "../dates/multiDay.rules";
import { readQuestions } from "../meet.rules";
import { parsePassAudience } from "./passes.rules";

// The ticket records of the payments service. Amounts are in dollars, unless their name contains "cents".

export type TicketScope = "pass" | "day";

export const CLAIM_TOKEN_RE = /^t1\.[A-Za-z0-9_-]{1,128}\.[A-Za-z0-9_-]{8,128}$/;

export const ticketMoney = (amount: unknown) => `$${(numeric(amount) ?? 0).toFixed(2)}`;

export const textOrAbsent = (value: unknown) => asText(value) || undefined;
export const textOrNull = (value: unknown) => asText(value) || null;
export const scopeOf = (value: unknown) => oneOf<TicketScope>(["pass", "day"], value);
const figure = (value: unknown) => numeric(value) ?? 0;
const recordOrNull = (value: unknown) => (isRecord(value) ? value : null);
const restrictionOf = (value: unknown) => recordOrNull(value) as VehicleRestriction | null;

const readTier = (raw: Raw) => ({
  id: asText(raw.id),
  name: asText(raw.name) || "General Admission",
  description: textOrAbsent(raw.description),
  price: figure(raw.price),
  /** 0 or less means no limit. */
  capacity: figure(raw.capacity),
  sold: figure(raw.sold),
  perks: texts(raw.perks),
  badgeText: textOrNull(raw.badgeText),
  highlighted: raw.highlighted === true,
  /** 0 means no limit. */
  maxPerCustomer: figure(raw.maxPerCustomer),
  minPerOrder: figure(raw.minPerOrder),
  salesStartDate: textOrNull(raw.salesStartDate),
  salesEndDate: textOrNull(raw.salesEndDate),
  scope: scopeOf(raw.scope),
  dayId: textOrNull(raw.dayId),
  audience: parsePassAudience(raw.audience),
  vehicleRestriction: restrictionOf(raw.vehicleRestriction),
});

const readAddOn = (raw: Raw) => ({
  id: asText(raw.id),
  name: asText(raw.name) || "Add-on",
  description: textOrAbsent(raw.description),
  priceCents: figure(raw.priceCents),
  maxPerOrder: figure(raw.maxPerOrder),
  /** Null means any day. */
  dayId: textOrNull(raw.dayId),
  audience: parsePassAudience(raw.audience),
});

const readOwnTicket = (raw: Raw) => ({
  ticketId: asText(raw.ticketId),
  tierName: textOrNull(raw.tierName),
  scope: scopeOf(raw.scope),
  dayId: textOrNull(raw.dayId),
  audience: parsePassAudience(raw.audience),
  vehicle: recordOrNull(raw.vehicle),
  isRedeemed: raw.isRedeemed === true,
});

const readAccess = (raw: Raw) => ({
  pass: raw.pass === true,
  dayIds: texts(raw.dayIds),
  audience: parsePassAudience(raw.audience),
  vehicle: recordOrNull(raw.vehicle),
});

export type TicketDay = Raw & { id: string; date: string; title: string };

function readMultiDay(raw: Raw) {
  const days = records(raw.days).map(
    (day): TicketDay => ({ ...day, id: asText(day.id), date: text(day.date), title: text(day.title) }),
  );
  if (!days.length) return null;
  const { driver, spectator } = record(raw.audiences);
  return {
    days,
    audiences: { driver: driver !== false, spectator: spectator === true },
    vehicleAttach: oneOf(["none", "quick", "garage"] as const, raw.vehicleAttach) ?? "none",
    pricingModel: oneOf(["pass", "days", "both"] as const, raw.pricingModel) ?? "both",
    spectatorsSeeLiveMap: raw.spectatorsSeeLiveMap !== false,
    endDate: textOrNull(raw.endDate),
  };
}

export const readTicketInfo = (raw: Raw) => ({
  ticketingEnabled:
    typeof raw.ticketingEnabled === "boolean"
      ? raw.ticketingEnabled
      : raw.isPaidEvent === true && figure(raw.ticketPrice) > 0,
  isPaidEvent: raw.isPaidEvent === true,
  ticketPrice: figure(raw.ticketPrice),
  /** Null means that no limit is known. */
  ticketsRemaining: numeric(raw.ticketsRemaining),
  ticketCapacity: figure(raw.ticketCapacity),
  unlimitedCapacity: raw.unlimitedCapacity === true,
  ticketsSold: figure(raw.ticketsSold),
  /** The organizer's share of each ticket. */
  organizerEarnings: numeric(raw.organizerEarnings) ?? undefined,
  organizerShareUrl: textOrAbsent(raw.organizerShareUrl),
  eventTitle: textOrAbsent(raw.eventTitle) ?? textOrAbsent(raw.title),
  userHasTicket: raw.userHasTicket === true,
  userTicketQuantity: numeric(raw.userTicketQuantity) ?? undefined,
  hideLocationUntilPaid: raw.hideLocationUntilPaid === true,
  priceFrom: numeric(raw.priceFrom),
  priceTo: numeric(raw.priceTo),
  tiers: list(raw.tiers, readTier),
  addOns: list(raw.addOns, readAddOn).filter(({ id }) => id),
  userTickets: list(raw.userTickets, readOwnTicket),
  userAccess: readAccess(record(raw.userAccess)),
  multiDay: readMultiDay(record(raw.multiDay)),
  vehicleRestriction: restrictionOf(raw.vehicleRestriction),
});

export type TicketTier = ReturnType<typeof readTier>;
export type TicketAddOn = ReturnType<typeof readAddOn>;
export type TicketInfo = ReturnType<typeof readTicketInfo>;

export type TicketOrder = {
  eventId: string;
  quantity: number;
  ticketType?: string;
  tierName?: string;
  tierId?: string;
  waiver?: { accepted: boolean; hash?: string | null };
  share?: { token?: string | null };
  addOns?: { id: string; qty: number }[];
  audience?: Audience | null;
  vehicle?: { vehicleId: string } | { year?: number | string; make: string; model: string } | null;
};

export type TicketCheckout = { checkoutUrl: string; sessionId: string };

export type TicketVehicle = {
  year?: number;
  make?: string;
  model?: string;
  label: string;
  vehicleId?: string;
  image?: string;
};

export function readTicketVehicle(value: unknown): TicketVehicle | null {
  const raw = record(value);
  const year = figure(raw.year);
  const make = textOrAbsent(raw.make);
  const model = textOrAbsent(raw.model);
  const label = asText(raw.label) || [year, make, model].filter(Boolean).join(" ");
  if (!label) return null;
  const vehicleId = textOrAbsent(raw.vehicleId);
  const image = textOrAbsent(raw.image);
  return { year: year > 0 ? year : undefined, make, model, label, vehicleId, image };
}

const readEventTicket = (raw: Raw) => ({
  ticketId: asText(raw.ticketId),
  ticketNumber: asText(raw.ticketNumber),
  qrCode: asText(raw.qrCode),
  /** "active", "used", "refunded" or "revoked". */
  status: text(raw.status) || "active",
  isRedeemed: raw.isRedeemed === true,
  redeemedAt: textOrAbsent(raw.redeemedAt),
  tierName: textOrAbsent(raw.tierName),
  ticketType: textOrAbsent(raw.ticketType),
  holderName:
    asText(raw.userName) || asText(raw.userUsername) || (asText(raw.userId) ? FORMER_MEMBER_NAME : "Ticket holder"),
  holderUsername: textOrAbsent(raw.userUsername),
  holderAvatar: textOrAbsent(raw.userAvatar),
  holderEmail: textOrAbsent(raw.userEmail),
  scope: scopeOf(raw.scope),
  dayId: textOrNull(raw.dayId),
  audience: parsePassAudience(raw.audience),
  vehicle: readTicketVehicle(raw.vehicle),
  price: numeric(raw.price) ?? undefined,
  purchasedAt: textOrAbsent(raw.purchasedAt),
  transferredAt: textOrAbsent(raw.transferredAt),
  /** "pending" or "failed" while the ticket is being refunded because of a cancellation. */
  cancelRefundState: textOrAbsent(raw.cancelRefundState),
});

export type EventTicket = ReturnType<typeof readEventTicket>;
export type DayCounts = { drivers: number; spectators: number; checkedIn: number };

/** The keys of `byDay` are day ids, "pass" and "unassigned". */
export type EventTicketList = {
  tickets: EventTicket[];
  total: number;
  checkedIn: number;
  byDay: Record<string, DayCounts>;
};

export function readEventTicketList(body: Raw): EventTicketList {
  const field = (name: string) => body[name] ?? record(body.data)[name];
  const tickets = list(field("tickets"), readEventTicket).filter(({ ticketId }) => ticketId);
  const { totalTickets, redeemedTickets } = record(field("summary"));
  const byDay = Object.entries(record(field("byDay"))).map(([key, counts]) => {
    const { drivers, spectators, checkedIn } = record(counts);
    return [key, { drivers: figure(drivers), spectators: figure(spectators), checkedIn: figure(checkedIn) }];
  });
  return {
    tickets,
    total: numeric(totalTickets) ?? tickets.length,
    checkedIn: numeric(redeemedTickets) ?? tickets.filter(({ isRedeemed }) => isRedeemed).length,
    byDay: Object.fromEntries(byDay),
  };
}

export const readTransferOffer = (raw: Raw) => ({
  eventId: asText(raw.eventId),
  eventTitle: asText(raw.eventTitle) || "Event",
  eventDate: textOrNull(raw.eventDate),
  ticketType: textOrNull(raw.ticketType),
  tierName: textOrNull(raw.tierName),
  waiverRequired: raw.waiverRequired === true,
  waiverText: typeof raw.waiverText === "string" ? raw.waiverText : null,
  waiverHash: textOrNull(raw.waiverHash),
  registrationQuestions: readQuestions(raw.registrationQuestions).filter(({ label }) => label),
});

export type TicketTransferOffer = ReturnType<typeof readTransferOffer>;
