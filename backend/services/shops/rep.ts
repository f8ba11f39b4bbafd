import { uniqueBy } from "@/lib/lists";
import type { Shop, ShopTake, World } from "../../world/world";

const RECENT_DAYS = 90;

/** The takes on a shop, newest first. */
export const takesOn = (world: World, { id }: Shop) =>
  world.shopTakes.filter(({ shopId }) => shopId === id).sort((a, b) => b.createdAt - a.createdAt);

const scoreOf = (takes: ShopTake[]) =>
  takes.reduce((sum, { stance, verifiedJob }) => sum + stance * (verifiedJob ? 2 : 1), 0);

/** A shop's reputation. Each member counts once, with their newest take, and twice if it is tied to a finished job. */
export function repOf(world: World, shop: Shop) {
  const takes = takesOn(world, shop);
  const counted = uniqueBy(takes, ({ authorId }) => authorId);
  const recent = counted.filter(({ createdAt }) => Date.now() - createdAt < RECENT_DAYS * 24 * 3_600_000);
  return {
    score: scoreOf(counted),
    members: counted.length,
    up: counted.filter(({ stance }) => stance > 0).length,
    down: counted.filter(({ stance }) => stance < 0).length,
    takeCount: takes.length,
    responses: takes.filter(({ response }) => response).length,
    recent: { score: scoreOf(recent), members: recent.length, days: RECENT_DAYS },
  };
}
