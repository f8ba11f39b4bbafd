import type { LngLat } from "@/platform/mapProps";

export type FixFeed = ReturnType<typeof createFixFeed>;

/** Passes a screen's latest position to its route lines and its lighting, without rendering the screen. */
export function createFixFeed() {
  const listeners = new Set<(fix: LngLat) => void>();
  let last: LngLat | null = null;
  return {
    last: () => last,
    push(fix: LngLat) {
      if (!fix.every(Number.isFinite)) return;
      last = fix;
      for (const listener of [...listeners]) {
        try {
          listener(fix);
        } catch {} // A failing listener must not keep the others from being called
      }
    },
    subscribe(listener: (fix: LngLat) => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
