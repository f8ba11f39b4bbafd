import type { PrivacyZone } from "./zones/zones.rules";

export type BackgroundFixDecision =
  | { kind: "skip"; why: "lobby-unreadable" | "zones-unreadable" | "in-zone" }
  | { kind: "stop" }
  | { kind: "leave" | "post"; lobbyId: string };

export type BackgroundFixInput = {
  lobby: { state: "none" | "unreadable" } | { state: "value"; value: string };
  /**
   * False when the system started the process only to deliver positions, which means that the member has closed the
   * app.
   */
  appWasRunning: boolean;
  zones: { state: "ok"; zones: PrivacyZone[] } | { state: "unreadable" };
  insideAnyZone: (zones: PrivacyZone[]) => boolean;
};

export function decideBackgroundFix(input: BackgroundFixInput): BackgroundFixDecision {
  const { lobby, appWasRunning, zones, insideAnyZone } = input;
  if (lobby.state === "unreadable") return { kind: "skip", why: "lobby-unreadable" };
  if (lobby.state !== "value" || !lobby.value) return { kind: "stop" };
  if (!appWasRunning) return { kind: "leave", lobbyId: lobby.value };
  if (zones.state !== "ok") return { kind: "skip", why: "zones-unreadable" };
  return insideAnyZone(zones.zones) ? { kind: "skip", why: "in-zone" } : { kind: "post", lobbyId: lobby.value };
}

/** Tracks whether the app's screens have run in this process. */
export function launchTracker(state: string) {
  const tracker = {
    uiHasRun: state !== "background",
    noteState(next: string) {
      if (next === "active") tracker.uiHasRun = true;
    },
  };
  return tracker;
}
