import { pictureUrl } from "../../pictures";
import { isInAudience } from "../rights";
import { spotRefOf } from "../spots/tagged";
import type { Item, View } from "./items";

export function journal({ world, viewerId, counts, images, openCar }: View) {
  const builds = new Map(world.builds.map((build) => [build.id, build]));
  return world.entries.flatMap((entry): Item[] => {
    const build = builds.get(entry.buildId);
    const car = build && openCar(build.carId);
    if (!car || !isInAudience(world, entry, viewerId)) return [];
    return [
      {
        id: entry.id,
        contentType: "journey",
        kind: entry.kind,
        updateType: entry.updateType,
        title: entry.title || null,
        content: entry.words,
        images: images(entry.pictures.map(({ picture }) => picture)),
        spot: spotRefOf(world, entry.spotId),
        displayDate: entry.displayDate,
        visibility: entry.visibility,
        buildId: build.id,
        buildContext: { title: build.title, year: car.year, make: car.make, model: car.model },
        createdAt: entry.createdAt,
        byId: entry.authorId,
        ...counts("journey", entry.id),
      },
    ];
  });
}

export const builds = ({ world, counts, images, openCar }: View) =>
  world.builds.flatMap(({ id, carId, title, description, sheet, createdAt, ownerId }): Item[] => {
    const car = openCar(carId);
    if (!car) return [];
    const shown = { id, contentType: "build", title, description, images: images(sheet?.pictures ?? car.pictures) };
    return [{ ...shown, createdAt, byId: ownerId, ...counts("build", id) }];
  });

export const threads = ({ world, counts, images }: View) =>
  world.threads.map(({ id, title, words, categoryId, about, pictures, createdAt, authorId }): Item => {
    const shown = { id, contentType: "forum", title, content: words, images: images(pictures) };
    return { ...shown, categoryId, vehicle: about, createdAt, byId: authorId, ...counts("forum", id) };
  });

export const clubPosts = ({ world, counts, images }: View) =>
  world.clubPosts.map(({ id, clubId, words, pictures, createdAt, authorId }): Item => {
    const clubName = world.clubs.find((club) => club.id === clubId)?.name;
    const shown = { id, contentType: "club_post", content: words, images: images(pictures), clubId, clubName };
    return { ...shown, createdAt, byId: authorId, ...counts("club_post", id) };
  });

export const shopPosts = ({ world, url, counts }: View) =>
  world.shopPosts.flatMap(({ id, shopId, words, pictures, actorId, createdAt }): Item[] => {
    const shop = world.shops.find((one) => one.id === shopId);
    if (!shop?.ownerId) return [];
    const { name, slug, verified = false, ownerId } = shop;
    const avatar = pictureUrl(shop.sign, url);
    return [
      {
        id,
        contentType: "shop_post",
        content: words,
        images: pictures.map((picture) => pictureUrl(picture, url)),
        actorUserId: actorId ?? ownerId,
        shop: { id: shopId, slug, name, businessName: name, avatar, verified },
        author: {
          kind: "booth",
          id: shopId,
          boothId: shopId,
          slug,
          username: slug,
          name,
          displayName: name,
          avatar,
          verified,
        },
        targetUrl: `/services/${slug}?tab=posts&post=${id}`,
        createdAt,
        byId: shopId,
        ...counts("shop_post", id),
      },
    ];
  });
