import type { LatLng } from "@/lib/distance";
import { speak, speakNext } from "@/platform/speech";
import { fetchNavigation, type Start } from "@/services/cruise/directions";
import type { LngLat } from "./geometry.rules";
import { NavigationSession, type NavProgress } from "./NavigationSession";
import type { NavRoute } from "./navRoute.rules";
import { reroutePace } from "./reroutePace";
import { stopSentence } from "./stops.rules";

export type Following = {
  progress: NavProgress;
  /** The next stop not yet reached. */
  stopIndex: number;
  stopCount: number;
  rerouting: boolean;
};

export type Follower = ReturnType<typeof createFollower>;

type Owner = {
  isMuted: () => boolean;
  /** A reroute has ended: with a new line or, when there is none, with null. */
  onRerouted: (line: LngLat[] | null) => void;
};

/** Guides a drive through its stops, for the phone and for the car: it speaks, counts the stops and reroutes. */
export function createFollower(route: NavRoute, stops: readonly LatLng[], { isMuted, onRerouted }: Owner) {
  const session = new NavigationSession(route);
  const pace = reroutePace();
  let stopIndex = 0;
  /** The stop to which the session's route leads first. */
  let firstStop = 0;
  let rerouting = false;
  let over = false;

  async function reroute(from: Start) {
    rerouting = true;
    const first = Math.min(stopIndex, stops.length - 1);
    const found = await fetchNavigation([from, ...stops.slice(first)]);
    rerouting = false;
    if (over) return;
    // A route to a stop that was reached meanwhile would lead back.
    const next = first >= Math.min(stopIndex, stops.length - 1) ? found : null;
    if (next) {
      session.replace(next);
      firstStop = first;
    }
    onRerouted(next?.coordinates ?? null);
  }

  /** One text for all that one fix brings, or each would cut off the one before. */
  function say(news: string | null, order: string | null) {
    const text = [news, order].filter(Boolean).join(" ");
    if (!text || isMuted()) return;
    if (order) speak(text);
    else speakNext(text);
  }

  return {
    update(fix: Start): Following {
      const progress = session.update(fix.lat, fix.lng);
      const reached = Math.max(stopIndex, firstStop + progress.stopsReached);
      const news = reached > stopIndex ? stopSentence(reached, stops.length) : null;
      stopIndex = reached;
      const attempt = rerouting ? null : pace.due(progress.offRoute);
      say(news, attempt?.announce ? "Rerouting." : progress.say);
      if (attempt) void reroute(fix);
      return { progress, stopIndex, stopCount: stops.length, rerouting };
    },
    /** A reroute that is under way then changes nothing. */
    stop() {
      over = true;
    },
  };
}
