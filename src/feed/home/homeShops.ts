import { withTimeout } from "@/lib/deadline";
import { type ContentFlags, followedShopIds } from "@/services/feed/flags.rules";
import { getMyBooth } from "@/services/shops/booth";
import { fetchProvider } from "@/services/shops/shops";
import type { ServiceProvider } from "@/shops/shops.rules";

const SHOPS_MS = 15_000;

type Shops = { own: ServiceProvider | null; followed: ServiceProvider[] };

export const NO_SHOPS: Shops = { own: null, followed: [] };

/**
 * Loads the shops. Shops that no longer exist are left out, and those whose request failed are taken from `held`. Null
 * when every request failed.
 */
async function loadShops(flags: ContentFlags, held: Shops): Promise<Shops | null> {
  const ids = followedShopIds(flags);
  const [results, booth] = await Promise.all([Promise.allSettled(ids.map((id) => fetchProvider(id))), getMyBooth()]);
  if (!booth && ids.length > 0 && results.every(({ status }) => status === "rejected")) return null;
  const followed = results.flatMap(
    (result, n) => (result.status === "fulfilled" ? result.value : held.followed.find(({ id }) => id === ids[n])) ?? [],
  );
  // `getMyBooth` returns null for failures too, so the own shop is kept until its own page says that it is gone.
  const own = booth ?? held.own;
  if (!own || followed.some(({ id }) => id === own.id)) return { own: null, followed };
  return { own: (await fetchProvider(own.id).catch(() => own)) ?? booth, followed };
}

/** One viewer's own shop, and those that they follow. */
export function createHomeShops() {
  let held = NO_SHOPS;
  return {
    /** Null when it failed. */
    load: (flags: ContentFlags) => withTimeout(SHOPS_MS, loadShops(flags, held)).catch(() => null),
    /** Stores what a load returned, and returns all shops. After a failed load these are the earlier ones. */
    hold(found: Shops | null) {
      held = found ?? held;
      return held.own ? [held.own, ...held.followed] : held.followed;
    },
  };
}
