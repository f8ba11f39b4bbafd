import { fetchLikers } from "@/services/feed/likers";
import { usePages } from "@/ui/load/usePages";
import type { LikerSource } from "../feed.rules";

/** The members who like something, loaded in pages. */
export const useLikers = (source: LikerSource) =>
  usePages(
    async (cursor) => {
      const { rows, nextCursor } = await fetchLikers(source, cursor);
      return { items: rows, nextToken: nextCursor };
    },
    [source],
  );
