import { memberTypeOf } from "@/levels/memberTypes.rules";
import { isOrganizerPage } from "@/levels/organizers.rules";
import { uniqueBy } from "@/lib/lists";
import { oneOf, record, text } from "@/lib/read";

export const MAX_PARTNERS = 24;
export const PARTNER_KIND_LABELS = { brand: "Brand", business: "Business", organizer: "Organizer", shop: "Shop" };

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

type Identity = Pick<ClubPartner, "type" | "id">;

export const partnerKey = ({ type, id }: Identity) => `${type}:${id}`;

export function partnerRoute({ type, id, username }: ClubPartner) {
  if (type === "shop") return { pathname: "/shop/[id]", params: { id } } as const;
  return username ? ({ pathname: "/member/[username]", params: { username } } as const) : null;
}

/** A search result that can be added as a partner. `likely` marks the kinds that the service accepts. */
export type PartnerCandidate = Identity & { name: string; sub: string | null; image: string | null; likely: boolean };

export function partnerCandidateFrom(result: unknown): PartnerCandidate | null {
  const found = record(result);
  const id = text(found.id);
  const username = text(found.username);
  const image = text(found.avatar) || null;
  if (!id) return null;
  if (found.kind === "shop")
    return {
      type: "shop",
      id,
      name: text(found.name) || "Shop",
      sub: text(found.location) || "Shop",
      image,
      likely: true,
    };
  if (found.kind !== "person" || found.isSelf) return null;
  const label = (isOrganizerPage(found) && "Organizer page") || (memberTypeOf(found) === "brand" && "Brand");
  const name = text(found.displayName) || username || "Account";
  return { type: "user", id, name, sub: label || (username ? `@${username}` : null), image, likely: !!label };
}

export function partnerCandidates(results: readonly unknown[], current: readonly Identity[]) {
  const taken = new Set(current.map(partnerKey));
  const found = uniqueBy(
    results.flatMap((result) => partnerCandidateFrom(result) ?? []),
    partnerKey,
  );
  const open = found.filter((candidate) => !taken.has(partnerKey(candidate)));
  return [...open.filter(({ likely }) => likely), ...open.filter(({ likely }) => !likely)];
}
