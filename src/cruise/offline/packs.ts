import type { LatLng } from "@/lib/distance";
import { list, number, parseJson, text } from "@/lib/read";
import { deleteMapPack, downloadMapPack, listMapPacks, type OnPackProgress } from "@/platform/mapPacks";
import type { LngLat } from "@/platform/mapProps";
import { read, write } from "@/platform/secureStore";
import { STYLE_STANDARD } from "@/ui/places/mapStyles.rules";
import { type PackRegion, planRegions, withinBudget } from "./packs.rules";

const LEDGER_KEY = "zv.offlinePacks.v1";
const PREFIX = "zv-cruise-";
const TILE_BUDGET = 4000;
const LIFE_MS = 86_400_000;
const STALL_MS = 60_000;

type OfflinePackEntry = { name: string; createdAt: number; label: string; tileCount: number };
export type PackProgress = { percent: number; tilesSoFar: number; skeletonReady: boolean; done: boolean };

const isAlive = (createdAt: number) => Date.now() - createdAt <= LIFE_MS;

const readLedger = async () =>
  list<OfflinePackEntry>(parseJson(await read(LEDGER_KEY).catch(() => null)), (entry) => ({
    name: text(entry.name),
    createdAt: number(entry.createdAt),
    label: text(entry.label),
    tileCount: number(entry.tileCount),
  }));

const writeLedger = (entries: OfflinePackEntry[]) => write(LEDGER_KEY, JSON.stringify(entries)).catch(() => {});
const tilesOf = (entries: OfflinePackEntry[]) => entries.reduce((sum, { tileCount }) => sum + tileCount, 0);

export const listPacks = async () => (await readLedger()).filter(({ createdAt }) => isAlive(createdAt));

export const tilesInUse = async () => tilesOf(await listPacks());

/** Does nothing when the packs can't be listed. */
export async function clearAllPacks() {
  const all = await listMapPacks().catch(() => null);
  if (!all) return;
  for (const { name } of all) if (name.startsWith(PREFIX)) await deleteMapPack(name).catch(() => {});
  await writeLedger([]);
}

/** Deletes the app's packs that are older than a day or of unknown age. Resolves to their number. */
export async function sweepExpiredPacks() {
  const ledger = await readLedger();
  let deleted = 0;
  for (const { name, createdAt } of await listMapPacks().catch(() => [])) {
    const since = createdAt ?? ledger.find((entry) => entry.name === name)?.createdAt ?? 0;
    if (!name.startsWith(PREFIX) || isAlive(since)) continue;
    try {
      await deleteMapPack(name);
      deleted++;
    } catch {} // The next clean-up tries again
  }
  if (deleted) await writeLedger(await listPacks());
  return deleted;
}

/**
 * Resolves to the number of tiles in the pack, or to null when the download fails or makes no progress for a minute.
 */
function downloadPack(name: string, { bounds, min, max }: PackRegion, onProgress: OnPackProgress) {
  return new Promise<number | null>((resolve) => {
    let settled = false;
    let stall = setTimeout(() => settle(null), STALL_MS);
    function settle(tiles: number | null) {
      settled = true;
      clearTimeout(stall);
      resolve(tiles);
    }
    const options = { name, styleUrl: STYLE_STANDARD, bounds, minZoom: min, maxZoom: max, createdAt: Date.now() };
    downloadMapPack(options, (percent, tiles) => {
      if (settled) return;
      clearTimeout(stall);
      stall = setTimeout(() => settle(null), STALL_MS);
      onProgress(percent, tiles);
    }).then(settle, () => settle(null));
  });
}

type Download = { label: string; here: LatLng; route: LngLat[] | null; onProgress: (progress: PackProgress) => void };

/** Saves the map around the member and along the route, one pack at a time. A pack that fails is skipped. */
export async function downloadForLobby({ label, here, route, onProgress }: Download) {
  await sweepExpiredPacks();
  const planned = planRegions(here, route);
  const chosen = withinBudget(planned, TILE_BUDGET - (await tilesInUse()));
  const createdAt = Date.now();
  const saved: OfflinePackEntry[] = [];
  let skeletonReady = false;

  for (const [index, region] of chosen.entries()) {
    const name = `${PREFIX}${createdAt}-${index}`;
    const tileCount = await downloadPack(name, region, (ofPack, tiles) => {
      const percent = Math.round((index * 100 + ofPack) / chosen.length);
      onProgress({ percent, tilesSoFar: tilesOf(saved) + tiles, skeletonReady, done: false });
    });
    if (tileCount === null) continue;
    saved.push({ name, createdAt, label, tileCount });
    skeletonReady ||= region.kind === "skeleton";
  }

  await writeLedger([...(await readLedger()), ...saved]);
  onProgress({ percent: 100, tilesSoFar: tilesOf(saved), skeletonReady, done: true });
  return { tiles: tilesOf(saved), packs: saved.length, truncated: chosen.length < planned.length };
}
