import { randomUUID } from "node:crypto";
import { numeric, oneOf, type Raw, record, records, text, texts, trimmed } from "@/lib/read";
import { cutText } from "@/lib/text";
import { DOOR_CURRENCIES, DOOR_FEE_MAX } from "@/meets/doorFee.rules";
import { MEET_TYPES } from "@/meets/meet.rules";
import type { Meet, MeetQuestion, TicketTier } from "../../../world/world";
import { readRestriction } from "../../garage/carRules";

// Reads a meet's details from a request, both to create and to edit it. Fields that weren't sent stay as they are.

export const cut = (value: unknown, most: number) => cutText(trimmed(value), most);
const centsOf = (amount: unknown) => Math.round((numeric(amount) ?? 0) * 100);
const wholeOf = (value: unknown) => Math.max(0, Math.floor(numeric(value) ?? 0));
export const unlessEmpty = <T>(items: T[]) => (items.length ? items : undefined);
const flag = (value: unknown) => value === true || undefined;

function readDoorPrice(value: unknown) {
  const { amount, currency } = record(value);
  const price = centsOf(amount);
  return price ? { price, currency: oneOf(DOOR_CURRENCIES, currency) ?? "CAD" } : { price: undefined };
}

const READERS: Record<string, (value: unknown, body: Raw) => Partial<Meet>> = {
  title: (value) => ({ title: cut(value, 200) }),
  description: (value) => ({ summary: cut(value, 5000) }),
  detailedDescription: (value) => ({ words: cut(value, 20_000) }),
  meetType: (value) => ({ type: oneOf(MEET_TYPES, value) ?? "other" }),
  visibility: (value) => ({ isPrivate: flag(value === "private") }),
  hideAddress: (value) => ({ hideAddress: flag(value) }),
  hideLocationUntilPaid: (value) => ({ hideLocationUntilPaid: flag(value) }),
  tags: (value) => ({ tags: texts(value) }),
  amenities: (value) => ({ amenities: texts(value) }),
  carTypes: (value) => ({ carTypes: texts(value) }),
  rules: (value) => ({ rules: unlessEmpty(texts(value)) }),
  requirements: (value) => ({ requirements: unlessEmpty(texts(value)) }),
  prohibitedBehaviors: (value) => ({ prohibitedBehaviors: unlessEmpty(texts(value)) }),
  vehicleRestriction: (value) => ({ vehicleRestriction: readRestriction(value) }),
  doorPrice: readDoorPrice,
  maxAttendees: (value) => ({ capacity: wholeOf(value) || undefined }),
  waiverRequired: (value, { waiverText }) => ({ waiverText: value === true ? cut(waiverText, 20_000) : undefined }),
  checkinEnabled: (value) => ({ checkinEnabled: value === true }),
};

export const readDetails = (body: Raw): Partial<Meet> =>
  Object.assign({}, ...Object.entries(READERS).map(([key, read]) => key in body && read(body[key], body)));

function readTiers(body: Raw): TicketTier[] {
  const single = { name: "General admission", price: body.ticketPrice, capacity: body.ticketCapacity };
  return records(body.ticketTiers ?? [single]).map((tier) => ({
    id: randomUUID(),
    name: cut(tier.name, 80),
    price: centsOf(tier.price),
    capacity: wholeOf(tier.capacity),
    audience: oneOf(["driver", "spectator"] as const, tier.audience) ?? undefined,
    scope: tier.scope === "pass" ? "pass" : undefined,
  }));
}

const readQuestion = ({ label, required, type, options }: Raw): MeetQuestion => ({
  id: randomUUID(),
  label: cut(label, 200),
  required: required === true,
  ...(type === "choice" ? { type, options: texts(options) } : { type: "text" }),
});

/** Tickets, extras and questions. They are only set when a meet is created. */
export const readOffer = (body: Raw): Partial<Meet> => ({
  ticketing:
    body.isPaidEvent === true
      ? { tiers: readTiers(body), pricingModel: body.pricingModel === "pass" ? "pass" : undefined }
      : undefined,
  spectators: flag(record(body.audiences).spectator),
  sessionReminderMinutes: numeric(body.sessionReminderMinutes) ?? undefined,
  questions: unlessEmpty(records(body.registrationQuestions).slice(0, 8).map(readQuestion)),
  extras: unlessEmpty(
    records(body.eventAddOns)
      .slice(0, 10)
      .map(({ name, price, capacity }) => ({
        id: randomUUID(),
        name: cut(name, 80),
        price: centsOf(price),
        capacity: wholeOf(capacity) || undefined,
      })),
  ),
});

export function detailsProblem({ title, price = 0, waiverText, ticketing, extras = [] }: Meet) {
  if (!text(title)) return "A meet needs a name.";
  if (price < 0 || price > DOOR_FEE_MAX * 100) return "That isn't a price for the door.";
  if (waiverText === "") return "A required waiver needs its wording.";
  if (ticketing?.tiers.length === 0) return "A ticketed meet needs a ticket to sell.";
  const hasPrices = [...(ticketing?.tiers ?? []), ...extras].every((item) => item.price > 0);
  return hasPrices ? undefined : "Tickets and extras need a price.";
}
