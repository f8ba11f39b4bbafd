import type { OnPackProgress, PackOptions } from "@/platform/mapPacks";

// Stands in for `platform/mapPacks`. Each function is a mock, so that a test can make it fail.

export const packs = new Map<string, { createdAt: number | null }>();

export const downloadMapPack = jest.fn(async (pack: PackOptions, onProgress: OnPackProgress) => {
  onProgress(50, 5);
  onProgress(100, 10);
  packs.set(pack.name, pack);
  return 10;
});
export const listMapPacks = jest.fn(async () => [...packs].map(([name, { createdAt }]) => ({ name, createdAt })));
export const deleteMapPack = jest.fn(async (name: string) => void packs.delete(name));
