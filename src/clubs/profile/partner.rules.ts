import { oneOf, record, text } from "@/lib/read";

/** A shop, brand, business or organizer page that a club shows beside its members. */
export type ClubPartner = NonNullable<ReturnType<typeof readPartner>>;

export function readPartner(raw: unknown) {
  const partner = record(raw);
  const type = oneOf(["user", "shop"] as const, partner.type);
  if (!type || !text(partner.id)) return null;
  const usualKind = type === "shop" ? ("shop" as const) : ("business" as const);
  return {
    type,
    id: text(partner.id),
    kind: oneOf(["brand", "business", "organizer", "shop"] as const, partner.kind) ?? usualKind,
    name: text(partner.name) || "Business",
    username: text(partner.username) || null,
    slug: text(partner.slug) || null,
    logo: text(partner.logo) || null,
    verified: partner.verified === true,
    location: text(partner.location) || null,
    category: text(partner.category) || null,
    addedAt: text(partner.addedAt) || null,
  };
}
