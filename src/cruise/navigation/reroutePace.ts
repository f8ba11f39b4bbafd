const RETRY_MS = 10_000;

/** Without a signal every off-route fix would start a reroute and announce it. One of these serves one trip. */
export function reroutePace() {
  let announced = false;
  let lastAttemptAt = -Infinity;
  return {
    /** Call it for each fix while no reroute runs. Null when none is due; `announce` holds once per episode. */
    due(offRoute: boolean): { announce: boolean } | null {
      if (!offRoute) announced = false;
      if (!offRoute || Date.now() - lastAttemptAt < RETRY_MS) return null;
      const announce = !announced;
      announced = true;
      lastAttemptAt = Date.now();
      return { announce };
    },
  };
}
