import { countOf, list, type Raw, record, text } from "@/lib/read";

/** The link from a row of a parts list to the catalog. */
export type PartLink = {
  catalogPartId: string;
  catalogPartSlug?: string;
  name: string;
  brand: string;
  /** Only set when the link was made from a suggestion. */
  category?: string;
};

export type CatalogPart = {
  partId: string;
  slug: string;
  name: string;
  brand: string;
  brandName: string;
  category: string;
  partNumber: string;
  claimStatus: string;
  useCount: number;
  /** The quality of a search match. "exact" and "strong" are good ones. */
  match: string;
};

export const toCatalogPart = (raw: Raw): CatalogPart | null =>
  text(raw.partId)
    ? {
        partId: text(raw.partId),
        slug: text(raw.slug),
        name: text(raw.name),
        brand: text(raw.brand),
        brandName: text(raw.brandName),
        category: text(raw.category),
        partNumber: text(raw.partNumber),
        claimStatus: text(raw.claimStatus),
        useCount: countOf(raw.useCount),
        match: text(raw.match),
      }
    : null;

export type PartPage = NonNullable<ReturnType<typeof toPartPage>>;

export function toPartPage(raw: Raw) {
  const part = toCatalogPart(record(raw.part));
  if (!part) return null;
  return {
    part,
    stats: { builds: countOf(record(raw.stats).builds), cars: countOf(record(raw.stats).cars) },
    photos: list(raw.photos, ({ url }) => (text(url) ? { url: text(url) } : null)),
    fitment: list(raw.fitment, ({ make, model, years, builds }) => ({
      make: text(make),
      model: text(model),
      years: Array.isArray(years) ? years.map(Number) : [],
      builds: countOf(builds),
    })),
    runsOn: list(raw.runsOn, ({ buildId, title, photo, car, owner }) => ({
      buildId: text(buildId),
      title: text(title),
      photo: text(photo),
      car: { label: text(record(car).label) },
      owner: { username: text(record(owner).username) },
    })),
  };
}

export type PartClaimState = { claim: { code: string } | null; instructions: string };

export function toClaimState(data: unknown): PartClaimState {
  const { claim, instructions } = record(data);
  return { claim: claim ? { code: text(record(claim).code) } : null, instructions: text(instructions) };
}

export const brandOf = ({ brandName, brand }: CatalogPart) => brandName || brand;

/** Up to three good matches, or else the best of the others. */
export function worthShowing(suggestions: readonly CatalogPart[]) {
  const good = suggestions.filter(({ match }) => match === "exact" || match === "strong");
  return good.length > 0 ? good.slice(0, 3) : suggestions.slice(0, 1);
}

export const linkOf = (part: CatalogPart): PartLink => ({
  catalogPartId: part.partId,
  ...(part.slug && { catalogPartSlug: part.slug }),
  name: part.name,
  brand: brandOf(part),
  category: part.category,
});

/** The catalog link stored in a row. `name` is used when the row has no name. */
export function storedLink(row: unknown, name = ""): PartLink | null {
  const { catalogPartId, catalogPartSlug, ...own } = record(row);
  if (!text(catalogPartId)) return null;
  return {
    catalogPartId: text(catalogPartId),
    ...(typeof catalogPartSlug === "string" && { catalogPartSlug }),
    name: text(own.name) || name,
    brand: text(own.brand),
  };
}
