// The categories of shop work, and how a member's description is matched to one of them.
import { list, numeric, type Raw, record, text } from "@/lib/read";
import { counted } from "@/lib/text";
import { optimized } from "@/ui/pictures/pictureUrls.rules";
import { formatCalendarDate, toDate } from "@/ui/time/calendar.rules";
import { daysBetween, todayYmd } from "@/ui/time/days.rules";
import { clockTime, SHORT_DAY } from "../times.rules";

export type ServiceCategory = { key: string; label: string; sub: string };
export type UrgencyOption = ServiceCategory;

export const CATEGORIES: ServiceCategory[] = [
  { key: "oil_change", label: "Oil change", sub: "Oil + filter service" },
  { key: "brakes", label: "Brakes", sub: "Pads, rotors, calipers" },
  { key: "tires", label: "Tires & wheels", sub: "Swap, patch, balance" },
  { key: "engine_diagnostic", label: "Engine diagnostic", sub: "Check-engine, misfire, idle" },
  { key: "electrical_diagnostic", label: "Electrical", sub: "Battery, starter, wiring" },
  { key: "suspension", label: "Suspension", sub: "Struts, shocks, arms" },
  { key: "ac_heat", label: "A/C & heat", sub: "Cooling and climate" },
  { key: "transmission", label: "Transmission", sub: "Shifting, clutch" },
  { key: "exhaust", label: "Exhaust", sub: "Muffler, cat, piping" },
  { key: "bodywork", label: "Bodywork", sub: "Dents, paint, rust" },
  { key: "detailing", label: "Detailing", sub: "Correction, ceramic" },
  { key: "tuning", label: "Tuning", sub: "ECU, dyno" },
  { key: "inspection_pre_purchase", label: "Pre-purchase check", sub: "Before you buy it" },
  { key: "inspection_safety", label: "Safety inspection", sub: "Certification" },
  { key: "mobile_service", label: "Mobile / roadside", sub: "They come to you" },
  { key: "other", label: "Something else", sub: "Describe it" },
];

export const URGENCIES: UrgencyOption[] = [
  { key: "flexible", label: "Whenever", sub: "No rush" },
  { key: "this_week", label: "This week", sub: "Soon-ish" },
  { key: "today", label: "Today", sub: "Urgent" },
];

export const DEFAULT_URGENCY = "this_week";

export const findCategory = (value: unknown) => CATEGORIES.find(({ key }) => key === value);

export const categoryLabel = (key: unknown) => findCategory(key)?.label ?? "Service";

/** In a tie, the earlier category is chosen. */
export const SYMPTOM_SIGNALS = Object.entries({
  oil_change: ["oil change", "oil filter", "change oil"],
  tires: ["tire", "flat", "puncture", "rotation", "balance wheel", "tire swap", "snow tire", "winter tire"],
  brakes: ["brake", "pad", "rotor", "caliper", "brake squeal", "grinding sound"],
  engine_diagnostic: [
    "check engine",
    "misfire",
    "engine light",
    "knocking",
    "noise from engine",
    "rough idle",
    "stalling",
  ],
  electrical_diagnostic: [
    "battery",
    "electrical",
    "fuse",
    "wiring",
    "alternator",
    "starter",
    "lights not working",
    "dashboard light",
  ],
  ac_heat: ["ac", "a/c", "air conditioning", "cooling", "heat not", "heater", "climate control", "blower"],
  suspension: ["suspension", "strut", "shock", "spring", "bouncy", "ride harsh", "control arm", "bushing"],
  transmission: ["transmission", "shifting", "clutch", "gearbox", "slipping gear"],
  exhaust: ["exhaust", "muffler", "catalytic", "cat back", "tailpipe loud"],
  bodywork: ["dent", "scratch", "paint", "bumper", "panel", "rust", "collision", "body damage"],
  detailing: ["detail", "wash", "wax", "polish", "ceramic coat", "interior clean"],
  inspection_safety: ["safety inspection", "safety cert", "mvi"],
  inspection_pre_purchase: ["pre-purchase", "ppi", "buying inspection", "used car check"],
  tuning: ["tune", "remap", "flash ecu", "performance tune", "dyno"],
  mobile_service: ["mobile", "roadside", "tow", "stranded", "on-site", "come to me"],
});

/** A category's score is the total length of its phrases that occur in the text, even inside other words. */
export function matchSymptomToCategory(symptom: string) {
  const lowered = symptom.toLowerCase();
  let best: { key: string | null; score: number } = { key: null, score: 0 };
  for (const [key, phrases] of SYMPTOM_SIGNALS) {
    const score = phrases.filter((phrase) => lowered.includes(phrase)).join("").length;
    if (score > best.score) best = { key, score };
  }
  return best.key;
}

export type BoardOffering = { name: string; price?: number; durationMinutes?: number };

export type BoardShop = {
  shopId: string;
  businessName: string;
  avatar: string | null;
  city: string;
  rating?: number;
  reviewCount?: number;
  instantBook: boolean;
  nextAvailable?: unknown;
  offering: BoardOffering | null;
};

const nonZero = (value: unknown) => numeric(value) || undefined;

function toBoardShop(entry: Raw): BoardShop | null {
  const shop = record(entry.shop ?? entry);
  const shopId = String(shop.shopId ?? shop.id ?? entry.shopId ?? "");
  if (!shopId) return null;
  const { name, price, durationMinutes } = record(entry.offering);
  return {
    shopId,
    businessName: text(shop.businessName) || text(shop.name),
    avatar: optimized(text(shop.avatar) || text(shop.logo), 128) || null,
    city: text(shop.city) || text(record(shop.location).city),
    rating: nonZero(shop.averageRating ?? shop.rating),
    reviewCount: nonZero(shop.reviewCount),
    instantBook: !!(entry.instantBook ?? shop.instantBook),
    nextAvailable: entry.nextAvailable ?? entry.nextAvailableAt,
    offering: entry.offering
      ? { name: text(name), price: nonZero(price), durationMinutes: nonZero(durationMinutes) }
      : null,
  };
}

export const readBoardShops = (body: Raw) => list(body.results ?? record(body.data).results, toBoardShop);

export const resultsCaption = (count: number, category: string) =>
  `${counted(count, "shop")} for ${categoryLabel(category)}`.toUpperCase();

/** Compares calendar days, so that an opening after midnight isn't labelled "Today". */
export function nextAvailableLabel(value: unknown, now = Date.now()) {
  const at = toDate(value);
  if (!at) return "Call for availability";
  const days = Math.max(0, daysBetween(todayYmd(now), todayYmd(at)));
  return `${["Today", "Tomorrow"][days] ?? formatCalendarDate(at, SHORT_DAY, "en-CA", now)} · ${clockTime(at)}`;
}
