import type { Upload, World } from "../../world/world";

/** The app sends nothing after the PUT, so a page's photo is attached when its bytes arrive. */
export function attachShopPhoto(world: World, { id, shopPhoto }: Upload) {
  const shop = shopPhoto && world.shops.find(({ id }) => id === shopPhoto.shopId);
  if (!shop) return;
  const picture = `/services/uploads/${id}`;
  if (shopPhoto.kind === "coverImage") shop.cover = picture;
  else shop.gallery = [...(shop.gallery ?? []), picture];
}
