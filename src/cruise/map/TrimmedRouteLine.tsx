import { useEffect, useEffectEvent, useState } from "react";
import { MAX_TRIM, routeTravelledFraction, stepTrim } from "@/cruise/navigation/geometry.rules";
import type { NavProgress } from "@/cruise/navigation/NavigationSession";
import { MapLine } from "@/platform/map";
import type { LngLat } from "@/platform/mapProps";
import type { FixFeed } from "./fixFeed";

const TRIM_TICK_MS = 120;
const TRIM_EASE = 0.32;

type Guided = Pick<NavProgress, "line" | "drivenPart"> | null | undefined;

type Props = {
  id: string;
  coordinates: LngLat[];
  feed: FixFeed;
  trim?: boolean;
  /**
   * Returns the guidance progress along the line. It is needed where a route returns on the same road, since a position
   * alone fits both directions.
   */
  guided?: () => Guided;
  lineColor: string;
  lineWidth: number;
  lineBorderColor?: string;
  lineBorderWidth?: number;
  lineDasharray?: [number, number];
};

/** Reports which fraction of the line has been driven, eased between positions. Returns a function that stops it. */
function followTrim(line: LngLat[], feed: FixFeed, guided: () => Guided, show: (fraction: number) => void) {
  function matchOf(fix: LngLat, fromIndex = 0) {
    const found = routeTravelledFraction(fix, line, { fromIndex });
    const progress = guided();
    // Right after a reroute, the latest progress can still belong to the old line.
    return found && progress?.line === line ? { ...found, fraction: Math.min(progress.drivenPart, MAX_TRIM) } : found;
  }

  const last = feed.last();
  let match = last && matchOf(last);
  let shown = match?.fraction ?? 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function glide() {
    const target = match?.fraction ?? 0;
    if (timer || shown === target) return;
    timer = setTimeout(() => {
      timer = undefined;
      shown = stepTrim(shown, match?.fraction ?? 0, TRIM_EASE);
      show(shown);
      glide();
    }, TRIM_TICK_MS);
  }

  show(shown);
  const unsubscribe = feed.subscribe((fix) => {
    match = matchOf(fix, match?.index) ?? match;
    glide();
  });
  return () => {
    unsubscribe();
    clearTimeout(timer);
  };
}

/** A route line whose driven part is hidden. */
export function TrimmedRouteLine({ id, coordinates, feed, trim = true, guided, ...paint }: Props) {
  const [driven, setDriven] = useState(0);
  const readGuided = useEffectEvent(() => guided?.());
  useEffect(() => (trim ? followTrim(coordinates, feed, readGuided, setDriven) : undefined), [coordinates, feed, trim]);
  const { lineColor, lineWidth, lineBorderColor, lineBorderWidth = 2, lineDasharray } = paint;
  return (
    <MapLine
      id={id}
      points={coordinates}
      colour={lineColor}
      width={lineWidth}
      border={lineBorderColor ? { colour: lineBorderColor, width: lineBorderWidth } : undefined}
      dashes={lineDasharray}
      driven={trim ? driven : 0}
    />
  );
}
