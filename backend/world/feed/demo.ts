import type { FeedRecords } from "./records";
import { threads } from "./threads";

/** Likes, comments and saves are put on the records of all areas: see community.ts. */
export const feedDemo = (now: number): FeedRecords => ({
  interactions: [],
  threads: threads(now),
});
