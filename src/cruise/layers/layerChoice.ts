import { read, write } from "@/platform/secureStore";
import { type MapLayer, type MapLayers, parseMapLayers, serializeMapLayers } from "./layers.rules";

const KEY = "zv.mapLayers.v1";

let cached: MapLayers | undefined;

export async function getMapLayers() {
  if (cached) return cached;
  const stored = await read(KEY).catch(() => null);
  cached ??= parseMapLayers(stored); // A choice made while reading takes precedence
  return cached;
}

export async function setMapLayers(layers: MapLayers) {
  cached = layers;
  await write(KEY, serializeMapLayers(layers)).catch(() => {});
}

/** @public */
export async function toggleMapLayer(key: MapLayer) {
  const before = cached ?? (await getMapLayers());
  const layers = { ...before, [key]: !before[key] };
  await setMapLayers(layers);
  return layers;
}
