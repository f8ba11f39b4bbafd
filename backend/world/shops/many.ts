import { shopId } from "../ids";
import type { ShopRecords } from "./records";

const SHOPS = 500;

/** Unclaimed branches of the rated shops, until the directory lists 500. */
export function manyShops({ shops, shopTakes }: ShopRecords) {
  const rated = shops.filter(({ id }) => shopTakes.some((take) => take.shopId === id));
  const rounds = Array.from({ length: Math.ceil(SHOPS / rated.length) }, (_, n) => n + 2);
  const branches = rounds
    .flatMap((n) => rated.map((of) => ({ of, n, slug: `${of.slug}-${n}` })))
    .slice(0, SHOPS - rated.length);
  const unclaimed = { ownerId: undefined, staffIds: [], offerings: [], appointments: undefined, verified: false };
  return {
    shops: [
      ...shops,
      ...branches.map(({ of, n, slug }) => ({ ...of, ...unclaimed, id: shopId(slug), slug, name: `${of.name} ${n}` })),
    ],
    shopTakes: [
      ...shopTakes,
      ...branches.flatMap(({ of, n, slug }) =>
        shopTakes
          .filter((take) => take.shopId === of.id)
          .map((take) => ({ ...take, id: `${take.id}-${n}`, shopId: shopId(slug), response: undefined })),
      ),
    ],
  };
}
