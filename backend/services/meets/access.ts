import type { World } from "../../world/world";

/** A meet that everyone may know of. */
export const findMeet = (world: World, wanted: string) =>
  world.meets.find(({ id, isPrivate }) => id === wanted && !isPrivate);
