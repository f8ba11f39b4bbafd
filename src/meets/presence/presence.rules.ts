import { clamp } from "@/lib/numbers";

export type PresenceInputs = {
  signedIn: boolean;
  foreground: boolean;
  /** The member's setting; null until it has loaded. */
  enabled: boolean | null;
  serverWantsLocation: boolean;
  locationAllowed: boolean;
  zonesReadable: boolean;
  /** Null without a position, or when the private areas can't be read. */
  insideZone: boolean | null;
  hiddenOnMap: boolean;
};

/** Whether the position may be sent. Unknown values count as a no. */
export function presenceVerdict(inputs: PresenceInputs) {
  const { signedIn, foreground, enabled, serverWantsLocation, locationAllowed, zonesReadable } = inputs;
  const wanted = signedIn && foreground && enabled === true && serverWantsLocation && locationAllowed;
  return wanted && zonesReadable && inputs.insideZone === false && !inputs.hiddenOnMap ? "send" : "skip";
}

/** The service sets the interval, limited to between 2 minutes and an hour. */
export function nextPingMs(seconds: unknown) {
  const pace = Number(seconds);
  return (Number.isFinite(pace) ? clamp(pace, 120, 3600) : 900) * 1000;
}
