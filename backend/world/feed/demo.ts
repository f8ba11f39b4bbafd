import type { FeedRecords } from "./records";
import { threads } from "./threads";

/** Likes, comments and saves are added once all areas have their records: see community.ts. */
export const feedDemo = (now: number): FeedRecords => ({
  interactions: [],
  threads: threads(now),
});
