import type { Upload, World } from "../../world/world";

/** Puts an uploaded photo on its shop's page. The app sends no further request after the upload. */
export function attachShopPhoto(world: World, { id, shopPhoto }: Upload) {
  const shop = shopPhoto && world.shops.find(({ id }) => id === shopPhoto.shopId);
  if (!shop) return;
  const picture = `/services/uploads/${id}`;
  if (shopPhoto.kind === "coverImage") shop.cover = picture;
  else shop.gallery = [...(shop.gallery ?? []), picture];
}
