import type { Shop, World } from "../../world/world";

type FinishedJob = { id: string; customerId: string; service: string };

/** The jobs that a shop has completed or closed. They allow a review, and make a take verified. */
export const finishedJobs = (world: World, shop: Shop): FinishedJob[] =>
  world.serviceJobs
    .filter(({ shopId, status }) => shopId === shop.id && ["completed", "closed"].includes(status))
    .map(({ id, customerId, title }) => ({ id, customerId, service: title }));
