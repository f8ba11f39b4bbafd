import { isRecord, oneOf } from "@/lib/read";
import { meetToday } from "@/ui/time/meetTime.rules";
import {
  type Audience,
  daysOf,
  type EventDay,
  groupTiersByScope,
  holdsDay,
  monthDay,
} from "../../dates/multiDay.rules";
import type { MeetFields } from "../../meet.rules";
import { AUDIENCES } from "../passes.rules";
import { tierRemaining } from "../quantity.rules";
import { type TicketInfo, type TicketTier, ticketMoney } from "../tickets.rules";

// The tickets that a meet sells to this member.

export type DayOffer = { kind: "day" | "pass"; tier: TicketTier } | { kind: "soldout" | "none"; tier?: undefined };

export const tierOnSale = (tier: TicketTier) => tierRemaining(tier) !== 0;

export const tiersForAudience = (tiers: readonly TicketTier[], audience: Audience | null) =>
  tiers.filter((tier) => !audience || !tier.audience || tier.audience === audience);

/** Among equal prices, the first tier is returned. */
export const cheapest = (tiers: readonly TicketTier[]) =>
  tiers
    .filter(tierOnSale)
    .reduce<TicketTier | undefined>((best, tier) => (best && best.price <= tier.price ? best : tier), undefined);

export function dayOffer(
  tiers: readonly TicketTier[],
  dayId: string,
  audience: Audience | null,
  model: string,
): DayOffer {
  const { passes, byDay } = groupTiersByScope(tiersForAudience(tiers, audience));
  const single = cheapest(byDay(dayId));
  const pass = cheapest(passes);
  if (single && model !== "pass") return { kind: "day", tier: single };
  if (pass) return { kind: "pass", tier: pass };
  return { kind: byDay(dayId).length + passes.length > 0 ? "soldout" : "none" };
}

function settingsOf(meet: MeetFields, info: TicketInfo | undefined) {
  const sent = info?.multiDay;
  const audiences = sent?.audiences ?? (isRecord(meet.audiences) ? meet.audiences : { driver: true, spectator: false });
  return {
    offeredAudiences: AUDIENCES.filter((audience) => audiences[audience]),
    vehicleAttach: sent?.vehicleAttach ?? oneOf(["quick", "garage"] as const, meet.vehicleAttach) ?? "none",
    pricingModel: sent?.pricingModel ?? oneOf(["pass", "days"] as const, meet.pricingModel) ?? "both",
  };
}

export type SaleChoices = { audience?: Audience; tierId?: string; payoutsNotReady?: boolean };

export function saleOf(meet: MeetFields, info: TicketInfo | undefined, chosen: SaleChoices = {}) {
  const days = daysOf(meet);
  const multiDay = days.length > 0;
  const settings = settingsOf(meet, info);
  const access = info?.userAccess;
  const pastDayIds = days.flatMap(({ id, date }) => (date < meetToday(meet) ? id : []));
  const holdsAccess = !!access && (access.pass || access.dayIds.length > 0);
  const tiers = (info?.tiers ?? []).filter(({ dayId }) => !dayId || !pastDayIds.includes(dayId));
  const chosenAudience = access?.audience ?? chosen.audience;
  const audience = multiDay ? (chosenAudience ?? settings.offeredAudiences[0] ?? null) : null;
  const audienceTiers = tiersForAudience(tiers, audience);
  const tier = audienceTiers.length === 1 ? audienceTiers[0] : audienceTiers.find(({ id }) => id === chosen.tierId);
  const sellsTickets = !!info?.ticketingEnabled && !chosen.payoutsNotReady;
  const remaining = info?.ticketsRemaining ?? null;
  const eventIsFull = tiers.length !== 1 && remaining !== null && remaining <= 0;
  // An audience's only tier is preselected, but its price may not be the event's lowest. So that price is used only once
  // the member has selected the tier.
  const pricedTier = tiers.length === 1 || tier?.id === chosen.tierId ? tier : undefined;
  const price = ticketMoney(pricedTier?.price ?? info?.ticketPrice);
  const lowestPrice = ticketMoney(tiers.length === 1 ? tiers[0]?.price : info?.ticketPrice);

  return {
    ...settings,
    info,
    multiDay,
    sellsTickets,
    /** The meet has tickets, but the payments service hasn't responded yet. */
    pending: !info && (meet.isPaidEvent === true || meet.ticketingEnabled === true),
    pastDayIds,
    tiers,
    audience,
    /** Null until the member has chosen between several: the page's prices then count the tickets of all of them. */
    pricedAudience: chosenAudience || settings.offeredAudiences.length < 2 ? audience : null,
    audienceTiers,
    tier,
    ticketsLeft: tier ? tierRemaining(tier) : remaining,
    soldOut: eventIsFull || (tiers.length > 0 && !tiers.some(tierOnSale)),
    price,
    priceBadge: sellsTickets ? `${tiers.length > 1 ? "From " : ""}${lowestPrice}` : null,
    access,
    holdsAccess,
    /** Whether the member has tickets for all remaining days. */
    holdsAllDays: multiDay && holdsAccess && days.every(({ id }) => pastDayIds.includes(id) || holdsDay(access, id)),
  };
}

export type Sale = ReturnType<typeof saleOf>;

export const offerFor = (sale: Sale, day: EventDay, audience = sale.pricedAudience): DayOffer =>
  sale.pastDayIds.includes(day.id) ? { kind: "none" } : dayOffer(sale.tiers, day.id, audience, sale.pricingModel);

/** The text below a day's chip. */
export function dayStatus(sale: Sale, day: EventDay) {
  if (holdsDay(sale.access, day.id)) return "✓ Ticket";
  if (!sale.sellsTickets) return "";
  const { kind, tier } = offerFor(sale, day);
  return { day: ticketMoney(tier?.price), pass: "Pass", soldout: "Sold out", none: "" }[kind];
}

type TicketButton = { label: string; disabled?: boolean; isIn?: boolean };

export function ticketButton(sale: Sale, day: EventDay | undefined): TicketButton {
  if (!day) {
    if (sale.soldOut) return { label: "Sold out", disabled: true };
    return { label: sale.tiers.length > 1 ? `Get tickets · from ${sale.price}` : `Get a ticket · ${sale.price}` };
  }
  if (sale.holdsAllDays) return { label: "You’re in · see your tickets", isIn: true };
  const { kind, tier } = offerFor(sale, day);
  if (kind === "none") return { label: "Tickets not on sale for this day", disabled: true };
  if (kind === "soldout") return { label: `Sold out for ${monthDay(day) || "this day"}`, disabled: true };
  const single = holdsDay(sale.access, day.id) ? "Get another ticket" : "Get a ticket";
  return { label: `${kind === "pass" ? "Get a pass" : single} · from ${ticketMoney(tier?.price)}` };
}
