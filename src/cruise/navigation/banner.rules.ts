// The texts and icons of the guidance banners.

export function fmtDistance(metres: number) {
  if (!Number.isFinite(metres)) return "—";
  if (metres < 1000) return `${Math.max(0, Math.round(metres / 10) * 10)} m`;
  return `${(metres / 1000).toFixed(metres < 10_000 ? 1 : 0)} km`;
}

export function fmtDuration(seconds: number) {
  if (!Number.isFinite(seconds)) return "—";
  const minutes = Math.round(seconds / 60);
  return minutes < 60 ? `${minutes} min` : `${Math.floor(minutes / 60)} h ${minutes % 60} min`;
}

export const fmtArrival = (at: number) =>
  new Date(at).toLocaleTimeString(undefined, { hour: "numeric", minute: "2-digit" });

const BY_TYPE = new Map([
  ["arrive", "flag"],
  ["depart", "navigate"],
  ["roundabout", "sync"],
  ["rotary", "sync"],
] as [string, "flag" | "navigate" | "sync"][]);

const TURNS = [
  ["left", "arrow-back"],
  ["right", "arrow-forward"],
  ["slight left", "return-up-back"],
  ["slight right", "return-up-forward"],
  ["sharp left", "arrow-undo"],
  ["sharp right", "arrow-redo"],
  ["uturn", "refresh"],
] as const;

export const maneuverIcon = (maneuverType: string, modifier?: string | null) =>
  BY_TYPE.get(maneuverType) ?? TURNS.find(([turn]) => turn === modifier)?.[1] ?? "arrow-up";
