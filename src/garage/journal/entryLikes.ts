import { likeKey, noteLoaded, pressLike, useLike } from "@/feed/likes/useLike";
import { toggleJourneyEntryLike } from "@/services/garage/journal";
import { entryStats, type JourneyEntry } from "./entries.rules";

const KIND = "journey";

export const noteEntries = (entries: readonly JourneyEntry[], askedAt: number) =>
  noteLoaded(
    askedAt,
    entries.map((entry) => [likeKey(KIND, entry.id), entryStats(entry)]),
  );

/** The like state of an entry. A failed like is undone without a message. */
export function useEntryLike(entry: JourneyEntry) {
  const { id } = entry;
  const loaded = entryStats(entry);
  const like = useLike(KIND, id, loaded);

  async function send(turnOn: boolean) {
    const { liked, likeCount } = await toggleJourneyEntryLike(id, turnOn);
    return { liked, likes: likeCount };
  }

  return { ...like, toggle: () => void pressLike(KIND, id, send, loaded).catch(() => {}) };
}
