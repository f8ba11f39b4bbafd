import { pictureUrl } from "../../pictures";
import type { Picture, World } from "../../world/world";
import { placeFor } from "../meets/place";
import { canSeeMeet } from "../meets/rights";
import { canSeeCar, canSeeInGarage } from "../rights";
import { findMember, goneAs } from "../users/people";

const SITE = process.env.EXPO_PUBLIC_SITE_URL || "https://zentrova.example";

type Card = { path: string; title: string; subtitle?: string; image?: Picture };

/** What a shared link looks like in a chat, for whoever may see the thing. */
const CARDS: Record<string, (world: World, id: string) => Card | undefined> = {
  profile: (world, id) => {
    const member = findMember(world, id);
    if (!member || goneAs(world, member)) return undefined;
    const { username, name, avatar } = member;
    return { path: `/member/${username}`, title: name || username, subtitle: `@${username}`, image: avatar };
  },
  vehicle: (world, id) => {
    const car = world.cars.find((one) => one.id === id);
    if (!canSeeInGarage(world, car)) return undefined;
    return { path: `/vehicles/${id}`, title: `${car.year} ${car.make} ${car.model}`, image: car.pictures[0] };
  },
  build: (world, id) => {
    const build = world.builds.find((one) => one.id === id);
    const car = world.cars.find((one) => one.id === build?.carId);
    if (!build || !canSeeCar(car)) return undefined;
    return { path: `/builds/${id}`, title: build.title, image: car.pictures[0] };
  },
  club: (world, id) => {
    const club = world.clubs.find((one) => one.id === id);
    return club && { path: `/clubs/${club.slug}`, title: club.name, subtitle: club.place?.city, image: club.emblem };
  },
  shop: (world, id) => {
    const shop = world.shops.find((one) => one.id === id);
    return shop && { path: `/shops/${shop.slug}`, title: shop.name, subtitle: shop.place.city, image: shop.sign };
  },
  meet: (world, id) => {
    const meet = world.meets.find((one) => one.id === id && canSeeMeet(one, {}));
    return (
      meet && {
        path: `/meets/${id}`,
        title: meet.title,
        subtitle: placeFor(meet, {}).venue ?? meet.place.city,
        image: meet.pictures[0],
      }
    );
  },
};

export function cardOf(world: World, kind: string, id: string, requestUrl: string) {
  const card = Object.hasOwn(CARDS, kind) ? CARDS[kind]?.(world, id) : undefined;
  if (!card) return { kind, id, state: "unavailable" };
  const { path, image, ...words } = card;
  return { kind, id, state: "available", url: `${SITE}${path}`, ...words, image: pictureUrl(image, requestUrl) };
}
