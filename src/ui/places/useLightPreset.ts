import { useEffect, useState, useSyncExternalStore } from "react";
import { carLight } from "@/lib/carLight";
import { useStore } from "@/lib/store";
import type { Point } from "./mapData.rules";
import { presetWithCar } from "./mapLight.rules";
import { useMapTheme } from "./useMapTheme";

type FixFeed = { last: () => [lng: number, lat: number] | null; subscribe: (listener: () => void) => () => void };

const noFeed = () => () => {};

/** Rounds to a tenth of a degree, so that small movements don't recalculate the light. */
const near = (lat?: number, lng?: number) =>
  Number.isFinite(lat) && Number.isFinite(lng) ? `${lat?.toFixed(1)},${lng?.toFixed(1)}` : "";

function toPoint(place: string): Point | null {
  const [lat = 0, lng = 0] = place.split(",").map(Number);
  return place ? { lat, lng } : null;
}

/** The light for a map, either of a fixed place or following a feed of positions. */
export function useLightPreset(feed?: FixFeed | null, place?: { where: Point }) {
  const theme = useMapTheme();
  const car = useStore(carLight, (scheme) => scheme);
  const followed = useSyncExternalStore(
    feed?.subscribe ?? noFeed,
    () => near(feed?.last()?.[1], feed?.last()?.[0]),
    () => "",
  );
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 60_000);
    return () => clearInterval(timer);
  }, []);
  const fixed = near(place?.where.lat, place?.where.lng);
  return presetWithCar(theme, car, now, toPoint(fixed || followed));
}
