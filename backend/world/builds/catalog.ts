import { fold } from "@/lib/text";
import { idOf } from "../ids";

export type CatalogEntry = {
  partId: string;
  slug: string;
  brand: string;
  name: string;
  category: string;
  partNumber?: string;
};

/** By brand: name, category and part number. The makers are invented. */
const RANGES: Record<string, [name: string, category: string, partNumber?: string][]> = {
  Ashgrove: [
    ["Titanium Cat-Back Exhaust", "exhaust", "AG-TI76"],
    ["Stainless Downpipe", "exhaust", "AG-DP30"],
    ["Equal-Length Headers", "exhaust", "AG-H421"],
  ],
  Nordvik: [
    ["Street Coilovers", "suspension", "NV-S200"],
    ["Track Coilovers", "suspension", "NV-T310"],
    ["Adjustable Sway Bar", "suspension"],
  ],
  Haltwell: [
    ["Four-Piston Brake Kit", "brakes", "HW-4P340"],
    ["Track Brake Pads", "brakes", "HW-R12"],
    ["Braided Brake Lines", "brakes"],
  ],
  Kazeoto: [
    ["K62 Turbocharger", "turbo", "KZ-6266"],
    ["Front-Mount Intercooler", "cooling", "KZ-IC600"],
    ["Cold Air Intake", "intake"],
  ],
  Ravelli: [
    ["Three-Piece Mesh Wheels", "wheels", "RV-M3"],
    ["Fixed-Back Bucket Seat", "interior", "RV-GT1"],
    ["Suede Steering Wheel", "interior", "RV-350S"],
  ],
  Coldwater: [
    ["Three-Row Aluminium Radiator", "cooling", "CW-3R"],
    ["Oil Cooler Kit", "cooling"],
  ],
  Sparkwright: [
    ["Electronic Ignition Kit", "electronics", "SW-123"],
    ["Stage 2 Tune", "software"],
  ],
  Tundraline: [
    ["All-Terrain Tyres", "wheels", "TL-AT3"],
    ["Aluminium Skid Plate", "exterior"],
    ["Round Driving Lights", "lighting", "TL-700"],
  ],
};

/** Brands whose part pages are run by their maker. */
export const CLAIMED_BRANDS = ["Nordvik"];

export const PARTS: CatalogEntry[] = Object.entries(RANGES).flatMap(([brand, range]) =>
  range.map(([name, category, partNumber]) => {
    const slug = fold(`${brand} ${name}`);
    return { partId: idOf(`part ${slug}`), slug, brand, name, category, partNumber };
  }),
);

/** The entry in a parts list that links to this part of the catalog. */
export function partLink(name: string) {
  const part = PARTS.find((one) => one.name === name);
  if (!part) throw new Error(`The catalog has no part named ${name}`);
  return { name, brand: part.brand, catalogPartId: part.partId, catalogPartSlug: part.slug };
}
