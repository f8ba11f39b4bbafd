import { isRecord, type Raw, record, text, trimmed, UUID } from "@/lib/read";

/** In display order. */
export const PART_CATEGORY_LABELS = {
  engine: "Engine",
  turbo: "Forced Induction",
  intake: "Intake",
  exhaust: "Exhaust",
  fuel: "Fuel System",
  cooling: "Cooling",
  software: "Software / Tune",
  electronics: "Electronics",
  drivetrain: "Drivetrain",
  suspension: "Suspension",
  brakes: "Brakes",
  wheels: "Wheels & Tires",
  aero: "Aerodynamics",
  exterior: "Exterior",
  interior: "Interior",
  lighting: "Lighting",
  weight: "Weight Reduction",
  safety: "Safety",
  other: "Other",
};

export type PartCategory = keyof typeof PART_CATEGORY_LABELS;

export const PART_CATEGORY_ORDER = Object.keys(PART_CATEGORY_LABELS) as PartCategory[];

/** Other texts that stand for a category besides its own key, in folded form. */
const ALIASES: Partial<Record<PartCategory, string[]>> = {
  engine: ["motor", "engine_internals"],
  turbo: ["forced_induction", "turbocharger", "supercharger", "boost", "turbos"],
  intake: ["induction", "air_intake"],
  fuel: ["fuel_system"],
  software: ["software_tune", "tune", "tuning", "ecu"],
  electronics: ["electrical", "gauges"],
  drivetrain: ["transmission", "clutch", "differential"],
  brakes: ["brake"],
  wheels: ["wheel", "wheels_tires", "wheels_and_tires", "wheels_tyres", "tires", "tyres", "tire", "tyre"],
  aero: ["aerodynamics"],
  exterior: ["body", "bodywork"],
  lighting: ["lights"],
  weight: ["weight_reduction"],
  other: ["misc", "miscellaneous"],
};

export function normalizePartCategory(value: unknown): PartCategory {
  const folded = text(value)
    .toLowerCase()
    .replace(/&/g, " and ")
    .replace(/[^a-z0-9]+/g, "_")
    .replace(/^_|_$/g, "");
  return PART_CATEGORY_ORDER.find((key) => key === folded || ALIASES[key]?.includes(folded)) ?? "other";
}

export const partCategoryLabel = (value: unknown) => PART_CATEGORY_LABELS[normalizePartCategory(value)];

const PARTS = "/parts/";
const SLUG = /^[a-z0-9]+(-[a-z0-9]+)*$/;

/** The path of the linked part's catalog page, for a row of any parts list. */
export function partPath(link: unknown) {
  const slug = text(record(link).catalogPartSlug);
  const id = text(record(link).catalogPartId);
  if (slug.length <= 100 && SLUG.test(slug)) return PARTS + slug;
  return UUID.test(id) ? PARTS + id.toLowerCase() : null;
}

/** The router's route for a `partPath`. */
export const partRoute = (path: string) =>
  ({ pathname: "/parts/[slug]", params: { slug: path.slice(PARTS.length) } }) as const;

export type PartGroup = {
  category: PartCategory;
  label: string;
  items: { mod: Raw; href: string | null; index: number }[];
};

const arrayOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

/** A build's parts grouped by category. Rows with neither a name nor a link are left out. */
export function groupPartsList(parts: unknown) {
  const rows = arrayOf(parts).flatMap((mod, index) => {
    const href = partPath(mod);
    return isRecord(mod) && (trimmed(mod.name) || href) ? [{ mod, href, index }] : [];
  });
  const categories = rows.map(({ mod }) => normalizePartCategory(mod.category));
  const groups = PART_CATEGORY_ORDER.flatMap((category): PartGroup[] => {
    const items = rows.filter((_, n) => categories[n] === category);
    return items.length > 0 ? [{ category, label: PART_CATEGORY_LABELS[category], items }] : [];
  });
  return { groups, total: rows.length, linked: rows.filter(({ href }) => href).length };
}

export type PartRow = { label: string; href: string | null };

/** The parts of a journal entry's modification: names from `parts`, links from `items` at the same position. */
export function entryPartRows(modification: unknown): PartRow[] {
  const parts = arrayOf(record(modification).parts);
  const items = arrayOf(record(modification).items);
  return Array.from({ length: Math.max(parts.length, items.length) }, (_, n) => ({
    label: trimmed(parts[n]) || trimmed(record(items[n]).name),
    href: partPath(items[n]),
  })).filter(({ label }) => label);
}

export function yearsLabel(values: unknown) {
  const years = arrayOf(values).map(Number).filter(Number.isFinite);
  return years.length > 0 ? [...new Set([Math.min(...years), Math.max(...years)])].join("–") : "";
}
