import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Shop, ShopTake, World } from "../../world/world";
import { personOf } from "../users/people";
import { roleAt } from "./rights";

export const showViewer = (shop: Shop, viewerId: string | undefined) => ({
  ownShop: roleAt(shop, viewerId) !== null,
  shopRole: roleAt(shop, viewerId),
});

/** Anonymous authors are hidden completely, even from the shop: a badge with a number could identify them. */
function showAuthor(world: World, { named, authorId }: ShopTake, url: string) {
  const person = named ? personOf(world, authorId, url) : null;
  return person?.username ? { ...person, name: person.displayName, named } : { name: "Zentrova member", named: false };
}

/**
 * The author's previous take on the shop. Named and anonymous takes aren't linked, because that would reveal the
 * author.
 */
const earlierTake = (world: World, { shopId, authorId, named, createdAt }: ShopTake) =>
  world.shopTakes
    .filter(
      (one) => one.shopId === shopId && one.authorId === authorId && one.named === named && one.createdAt < createdAt,
    )
    .sort((a, b) => b.createdAt - a.createdAt)[0];

export function showTake(world: World, take: ShopTake, viewerId: string | undefined, url: string) {
  const { id, shopId, stance, verifiedJob, response, helpfulBy, editedAt } = take;
  const earlier = earlierTake(world, take);
  return {
    ...{ id, shopId, stance, verifiedJob },
    text: take.words,
    photos: take.photos.map(({ picture, capturedAt }) => ({
      url: pictureUrl(picture, url),
      capturedAt: capturedAt && iso(capturedAt),
    })),
    createdAt: iso(take.createdAt),
    editedAt: editedAt && iso(editedAt),
    author: showAuthor(world, take, url),
    response: response && { text: response.words, at: iso(response.createdAt) },
    previous: earlier && { stance: earlier.stance, at: iso(earlier.createdAt) },
    helpfulCount: helpfulBy.length,
    viewer: viewerId && { isAuthor: viewerId === take.authorId, markedHelpful: helpfulBy.includes(viewerId) },
  };
}
