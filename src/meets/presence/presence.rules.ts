import { clamp } from "@/lib/numbers";

export type PresenceInputs = {
  signedIn: boolean;
  foreground: boolean;
  /** The member's setting; null while it is unread. */
  enabled: boolean | null;
  serverWantsLocation: boolean;
  locationAllowed: boolean;
  zonesReadable: boolean;
  /** Null without a position or without readable zones. */
  insideZone: boolean | null;
  hiddenOnMap: boolean;
};

/** Whether a position may go out. Whatever is unknown counts against it. */
export function presenceVerdict(inputs: PresenceInputs) {
  const { signedIn, foreground, enabled, serverWantsLocation, locationAllowed, zonesReadable } = inputs;
  const wanted = signedIn && foreground && enabled === true && serverWantsLocation && locationAllowed;
  return wanted && zonesReadable && inputs.insideZone === false && !inputs.hiddenOnMap ? "send" : "skip";
}

/** The service sets the pace, within 2 minutes and an hour. */
export function nextPingMs(seconds: unknown) {
  const pace = Number(seconds);
  return (Number.isFinite(pace) ? clamp(pace, 120, 3600) : 900) * 1000;
}
