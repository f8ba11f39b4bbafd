import { pictureUrl } from "../../pictures";
import type { Shop, ShopOffering, World } from "../../world/world";
import { finishedJobs } from "./finishedJobs";
import { repOf } from "./rep";
import { statusOf } from "./rights";

export function ratingOf(world: World, { id }: Shop) {
  const ratings = world.reviews.filter(({ shopId }) => shopId === id).map(({ rating }) => rating);
  return { rating: ratings.reduce((sum, one) => sum + one, 0) / (ratings.length || 1), reviewCount: ratings.length };
}

const followersOf = (world: World, { id }: Shop) =>
  world.interactions.filter((one) => one.contentId === id && one.kind === "bookmark" && one.contentType === "service");

/** The fields of a shop that the providers service and the reputation service share. */
function showBasics(world: World, shop: Shop, url: string) {
  const { id, slug, category, place, address, phone, website } = shop;
  return {
    ...{ id, slug, category, phone, website },
    businessName: shop.name,
    description: shop.summary,
    avatar: pictureUrl(shop.sign, url),
    coverImage: pictureUrl(shop.cover, url),
    gallery: (shop.gallery ?? []).map((picture) => pictureUrl(picture, url)),
    location: {
      address,
      city: place.city,
      province: place.region,
      country: place.country,
      coordinates: { lat: place.lat, lng: place.lng },
      noFixedAddress: shop.mobile === true,
    },
    workingHours: shop.hours,
    verified: shop.verified === true,
    status: statusOf(shop),
    followerCount: followersOf(world, shop).length,
    ...ratingOf(world, shop),
  };
}

const showCharge = ({ kind, cents, minutes, ...offering }: ShopOffering) => ({
  ...offering,
  [kind === "service" ? "flatPriceCents" : "feeCents"]: cents,
  estimatedDurationMins: minutes,
});

export function showProvider(world: World, shop: Shop, viewerId: string | undefined, url: string) {
  const { ownerId, email, established, specialties, certifications, responseTime, priceRange, offerings } = shop;
  return {
    ...showBasics(world, shop, url),
    ...{ email, established, specialties, certifications, responseTime, priceRange },
    userId: ownerId,
    aboutText: shop.summary,
    featured: shop.featured === true,
    services: offerings.filter(({ active }) => active).map(({ name }) => name),
    completedJobs: finishedJobs(world, shop).length,
    servicePricing: {
      serviceCharges: offerings.filter(({ kind }) => kind === "service").map(showCharge),
      inspectionCharges: offerings.filter(({ kind }) => kind === "inspection").map(showCharge),
      publicLaborRate: shop.labourCents !== undefined,
      laborRateCents: shop.labourCents,
      appointmentSettings: shop.appointments,
    },
    ...(viewerId && { isOwner: viewerId === ownerId }),
  };
}

/** A shop as the reputation service lists it. */
export function showShopCard(world: World, shop: Shop, url: string) {
  const { score, members, takeCount } = repOf(world, shop);
  return {
    ...showBasics(world, shop, url),
    city: shop.place.city,
    province: shop.place.region,
    country: shop.place.country,
    claimed: !!shop.ownerId,
    surfaced: takeCount > 0,
    rep: { score, members, takeCount },
  };
}
