import { shopInquiries } from "./inquiries";
import type { ShopRecords } from "./records";
import { reviews } from "./reviews";
import { shopPosts, shops } from "./shops";
import { shopTakes } from "./takes";

export const shopsDemo = (now: number): ShopRecords => ({
  shops: shops(now),
  shopPosts: shopPosts(now),
  reviews: reviews(now),
  shopTakes: shopTakes(now),
  shopInquiries: shopInquiries(now),
});
