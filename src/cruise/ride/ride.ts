import type { LatLng } from "@/lib/distance";
import { createStore } from "@/lib/store";
import type { LngLat } from "@/platform/mapProps";
import { findRoute } from "@/services/cruise/routes";
import { createFixFeed } from "../map/fixFeed";
import type { NavProgress } from "../navigation/NavigationSession";

export type RideFix = LatLng & { heading: number | null };

export type RideState = {
  phase: "loading" | "navigating" | "error";
  message: string | null;
  line: LngLat[] | null;
  stops: LatLng[];
  /** The index of the next stop that hasn't been reached. */
  stopIndex: number;
  progress: NavProgress | null;
  rerouting: boolean;
  muted: boolean;
  fix: RideFix | null;
};

/** The events that a guide reports to the screen. */
export type RideEvents = {
  onArrived: (routeName: string) => void;
  onNotice: (text: string) => void;
  onEnded: () => void;
};

/** Guides on the phone, or mirrors the car. `end` is called for the End button, `leave` whenever the screen closes. */
export type Guide = { setMuted: (muted: boolean) => void; end: () => void; leave: () => void };

export type Ride = ReturnType<typeof createRide>;

export const NO_STOPS = "This route has no stops to navigate.";
export const NOT_STARTED = "Could not start navigation.";

/** The ride's state is kept outside React, so that a position renders only the components that show it. */
export function createRide() {
  const store = createStore<RideState>({
    phase: "loading",
    message: null,
    line: null,
    stops: [],
    stopIndex: 0,
    progress: null,
    rerouting: false,
    muted: false,
    fix: null,
  });
  const feed = createFixFeed();
  const set = (change: Partial<RideState>) => store.set({ ...store.get(), ...change });
  return {
    store,
    feed,
    set,
    fail: (message: string) => set({ phase: "error", message }),
    follow(fix: RideFix) {
      feed.push([fix.lng, fix.lat]);
      set({ fix });
    },
  };
}

export async function loadRideable(routeId: string) {
  const route = await findRoute(routeId);
  return route?.waypoints.length ? route : null;
}
