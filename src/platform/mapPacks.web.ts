import type { MapPack, OnPackProgress, PackOptions } from "./mapPacks";

// Offline maps aren't available in browsers.

export const downloadMapPack = (_pack: PackOptions, _onProgress: OnPackProgress) =>
  Promise.reject<number>(new Error("Download failed"));
export const listMapPacks = async (): Promise<MapPack[]> => [];
export async function deleteMapPack(_name: string) {}
