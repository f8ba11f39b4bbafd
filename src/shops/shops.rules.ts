import { type Raw, record, records, text } from "@/lib/read";
import { optimizerUrl } from "@/ui/pictures/imageUrl.rules";

/** A shop as the service returns it: any field except the id may be missing. */
export type ServiceProvider = Raw & {
  id: string;
  slug?: string | null;
  businessName?: string | null;
  avatar?: string | null;
  aboutText?: string | null;
  description?: string | null;
  rating?: number | null;
  reviewCount?: number | null;
};

/** The picture of a shop's card, optimised for display. */
export function providerImage({ coverImage, avatar, gallery }: Raw) {
  const [first] = Array.isArray(gallery) ? gallery : [];
  return optimizerUrl(text(coverImage) || text(avatar) || text(first), 828);
}

export function providerCategory({ subcategories, category }: Raw) {
  const [first] = Array.isArray(subcategories) ? subcategories : [];
  return text(first) || text(category) || "Service provider";
}

/** A shop's location. `mobile` means that the shop comes to the customer. */
export function shopPlace(shop: Raw) {
  const { address, city, province, state, coordinates, noFixedAddress } = record(shop.location);
  const { lat, lng } = record(coordinates);
  const isPoint = Number.isFinite(lat) && Number.isFinite(lng) && !(lat === 0 && lng === 0);
  return {
    address: text(address).trim() || null,
    line: [text(city), text(province) || text(state)].filter(Boolean).join(", "),
    ...(isPoint && { lat: Number(lat), lng: Number(lng) }),
    mobile: noFixedAddress === true,
  };
}

export function providerCity(shop: Raw) {
  const { line, mobile } = shopPlace(shop);
  if (mobile) return line ? `Mobile · ${line}` : "Mobile service";
  return line || "Location not set";
}

/** The services with a flat price. A missing `active` counts as active. */
export const activeCharges = ({ servicePricing }: Raw) =>
  records(record(servicePricing).serviceCharges).filter(({ active }) => active !== false);

/** Cents as "$1500.00". */
export const centsText = (cents: unknown) => (Number.isFinite(cents) ? `$${(Number(cents) / 100).toFixed(2)}` : "—");
/** @alias */
export const money = centsText;

export const isShopOwner = (shop: Raw | null | undefined, memberId?: string | null) =>
  shop?.isOwner === true || (!!memberId && shop?.userId === memberId);

/** The place of a shop from the reputation service, such as "Hamilton, Ontario". */
export const cardPlace = ({ city, province }: Raw) => [text(city), text(province)].filter(Boolean).join(", ");

export const titleCase = (words: string) => words.charAt(0).toUpperCase() + words.slice(1);
