import { list, numeric, type Raw, record, records, text } from "@/lib/read";
import type { LngLat } from "./geometry.rules";

/** Falls due this many metres before its step's maneuver. */
export type VoicePrompt = { distanceAlongGeometry: number; announcement: string };

/** One maneuver and the road that follows it. `instruction` and `voice` lead up to the maneuver. */
export type NavStep = {
  /** For the banner, which may name only the road. `sentence` is for the voice. */
  instruction: string;
  sentence: string;
  maneuverType: string;
  modifier: string | null;
  location?: LngLat;
  distance: number;
  duration: number;
  name: string;
  voice: VoicePrompt[];
};

export type NavRoute = { coordinates: LngLat[]; steps: NavStep[]; distanceM: number; durationS: number };

const isLngLat = (value: unknown): value is LngLat =>
  Array.isArray(value) && Number.isFinite(value[0]) && Number.isFinite(value[1]);

/** The provider lists a maneuver's banner and prompts on the step before it. */
function readStep(step: Raw, before: Raw = {}): NavStep {
  const maneuver = record(step.maneuver);
  const banner = text(record(records(before.bannerInstructions)[0]?.primary).text);
  return {
    instruction: banner || text(maneuver.instruction) || text(step.name) || "Continue",
    sentence: text(maneuver.instruction),
    maneuverType: text(maneuver.type) || "continue",
    modifier: text(maneuver.modifier) || null,
    location: isLngLat(maneuver.location) ? maneuver.location : undefined,
    distance: numeric(step.distance) ?? 0,
    duration: numeric(step.duration) ?? 0,
    name: text(step.name),
    voice: list(before.voiceInstructions, (prompt) => ({
      distanceAlongGeometry: numeric(prompt.distanceAlongGeometry) ?? 0,
      announcement: text(prompt.announcement),
    })),
  };
}

/** The first route of a directions response; null when it has no line. */
export function readNavRoute(response: unknown): NavRoute | null {
  const [route = {}] = records(record(response).routes);
  const line = record(route.geometry).coordinates;
  const coordinates = Array.isArray(line) ? line.filter(isLngLat) : [];
  if (!coordinates.length) return null;
  const steps = records(route.legs).flatMap((leg) => records(leg.steps));
  return {
    coordinates,
    steps: steps.map((step, n) => readStep(step, steps[n - 1])),
    distanceM: numeric(route.distance) ?? 0,
    durationS: numeric(route.duration) ?? 0,
  };
}
