import { metersBetween } from "@/cruise/navigation/geometry.rules";
import { NavigationSession, type NavProgress } from "@/cruise/navigation/NavigationSession";
import type { NavRoute } from "@/cruise/navigation/navRoute.rules";
import { reroutePace } from "@/cruise/navigation/reroutePace";
import { MAX_STOPS, STOP_REACHED_M, stopSentence } from "@/cruise/navigation/stops.rules";
import type { LatLng } from "@/lib/distance";
import type { CarMapTemplate } from "@/platform/carTemplates";
import type { LngLat } from "@/platform/mapProps";
import { speak, stopSpeaking } from "@/platform/speech";
import { fetchNavigation } from "@/services/directions";
import { carError, carLog } from "./diagnostics";
import { carEstimate, toAutoManeuver } from "./maneuvers";
import { createSignal } from "./signal";
import { setCarMode } from "./state";

// Turn-by-turn guidance on the car's display. The car's map starts it and feeds it fixes.

export type CarGuidance = { progress: NavProgress; stopIndex: number; stopCount: number; rerouting: boolean };

type Trip = {
  label: string;
  session: NavigationSession;
  stops: LatLng[];
  /** The next stop not yet reached. */
  stopIndex: number;
  rerouting: boolean;
  pace: ReturnType<typeof reroutePace>;
};

const guidance = createSignal<CarGuidance | null>(null);
const line = createSignal<LngLat[] | null>(null);
let trip: Trip | null = null;
let template: CarMapTemplate | null = null;
let muted = false;
let tripCounter = 0;
/** Raised by each stop, and so by each start: directions requested before it are void. */
let generation = 0;

export const { get: currentCarGuidance, on: onCarGuidance } = guidance;
export const { get: currentCarLine, on: onCarRouteLine } = line;

/** @public */
export const carNavigating = () => trip !== null;
/** @public */
export const carMuted = () => muted;

export function setCarMuted(flag: boolean) {
  muted = flag;
  if (flag) stopSpeaking();
}

export function bindTemplate(bound: CarMapTemplate | null) {
  template = bound;
}

function say(text: string | null) {
  if (text && !muted) speak(text);
}

function showTrip(name: string, { steps, distanceM, durationS }: NavRoute) {
  const [lng = 0, lat = 0] = steps.at(-1)?.location ?? [];
  try {
    template?.startNavigation(`trip-${++tripCounter}`, { lat, lng, name, estimate: carEstimate(distanceM, durationS) });
  } catch {} // the map and the voice guide without it
}

/** Resolves with the route's line, or with null when there is no route or a newer start or stop has overtaken it. */
export async function startCarNavigation(label: string, here: LatLng, allStops: readonly LatLng[]) {
  stopCarNavigation();
  const started = generation;
  const stops = allStops.slice(0, MAX_STOPS);
  const route = await fetchNavigation([here, ...stops]);
  if (!route || started !== generation) return null;
  trip = { label, session: new NavigationSession(route), stops, stopIndex: 0, rerouting: false, pace: reroutePace() };
  line.publish(route.coordinates);
  setCarMode("guiding");
  showTrip(label, route);
  updateCarPosition(here.lat, here.lng);
  return route.coordinates;
}

async function reroute(current: Trip, here: LatLng) {
  current.rerouting = true;
  try {
    const remaining = current.stops.slice(Math.min(current.stopIndex, current.stops.length - 1));
    const route = await fetchNavigation([here, ...remaining]);
    if (route && trip === current) {
      current.session.replace(route);
      line.publish(route.coordinates);
      carLog("rerouted", { points: route.coordinates.length });
    }
  } catch (error) {
    carError("reroute", error);
  }
  current.rerouting = false;
}

export function updateCarPosition(lat: number, lng: number) {
  const [current, display] = [trip, template];
  if (!current || !display) return null;
  const progress = current.session.update(lat, lng);
  const stopCount = current.stops.length;
  const stop = current.stops[current.stopIndex];
  if (stop && metersBetween([lng, lat], [stop.lng, stop.lat]) <= STOP_REACHED_M)
    say(stopSentence(++current.stopIndex, stopCount));
  say(progress.say);

  const due = current.rerouting ? null : current.pace.due(progress.offRoute);
  if (due?.announce) say("Rerouting.");
  if (due) void reroute(current, { lat, lng });

  guidance.publish({ progress, stopIndex: current.stopIndex, stopCount, rerouting: current.rerouting });
  try {
    display.updateManeuver(toAutoManeuver(progress));
    const estimate = carEstimate(progress.remainingDistanceM, progress.remainingDurationS);
    display.updateEstimate({ lat, lng, name: current.label, estimate });
  } catch (error) {
    carError("updateManeuvers", error);
  }
  // Stopping the voice here would cut off "You have arrived."
  if (progress.arrived) endTrip();
  return progress;
}

function endTrip() {
  generation++;
  trip = null;
  line.publish(null);
  guidance.publish(null);
  setCarMode("free");
  try {
    template?.stopNavigation();
  } catch {} // the display may have no trip
}

export function stopCarNavigation() {
  stopSpeaking();
  endTrip();
}
