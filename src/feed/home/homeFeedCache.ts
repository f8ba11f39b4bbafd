import { listFiles, removeFile } from "@/platform/files";

const PREFIX = "home-feed.";

/** The feeds that were kept for the next start, of every member. */
export function clearHomeFeedCache() {
  try {
    for (const name of listFiles("cache", PREFIX)) removeFile("cache", name);
  } catch {} // a missing folder holds nothing
}
