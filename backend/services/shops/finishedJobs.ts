import type { Shop, World } from "../../world/world";

type FinishedJob = { id: string; customerId: string; service: string };

/** The jobs that a shop has completed or closed. They verify a take and allow a review. */
export function finishedJobs(_world: World, _shop: Shop): FinishedJob[] {
  // Stand-in: until the world has service jobs.
  return [];
}
