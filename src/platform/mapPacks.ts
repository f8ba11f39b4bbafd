import { OfflinePackDownloadState, offlineManager } from "@rnmapbox/maps";
import { number, record } from "@/lib/read";
import type { LngLat } from "./mapProps";

export type PackOptions = {
  name: string;
  styleUrl: string;
  bounds: [northEast: LngLat, southWest: LngLat];
  minZoom: number;
  maxZoom: number;
  createdAt: number;
};
export type OnPackProgress = (percent: number, tiles: number) => void;
export type MapPack = { name: string; createdAt: number | null };

/** Downloads an area for offline use, and resolves to its number of tiles. */
export function downloadMapPack({ styleUrl, createdAt, ...pack }: PackOptions, onProgress: OnPackProgress) {
  return new Promise<number>((resolve, reject) => {
    offlineManager
      .createPack(
        { ...pack, styleURL: styleUrl, metadata: { createdAt } },
        (_pack, { percentage, completedResourceCount, state }) => {
          const tiles = number(completedResourceCount);
          onProgress(number(percentage), tiles);
          if (percentage >= 100 || state === OfflinePackDownloadState.Complete) resolve(tiles);
        },
        (_pack, { message }) => reject(new Error(message || "Download failed")),
      )
      .catch(reject);
  }).finally(() => offlineManager.unsubscribe(pack.name));
}

export const listMapPacks = async (): Promise<MapPack[]> =>
  (await offlineManager.getPacks()).map(({ name, metadata }) => {
    const { createdAt } = record(metadata);
    return { name: String(name), createdAt: typeof createdAt === "number" ? createdAt : null };
  });

export const deleteMapPack = (name: string) => offlineManager.deletePack(name);
