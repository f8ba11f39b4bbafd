export type EntryKind = "build" | "general" | "photos";

export function normalizeKind(value: unknown): EntryKind {
  const kind = typeof value === "string" ? value.trim().toLowerCase() : "";
  return kind === "general" || kind === "photos" ? kind : "build";
}

const CHIPS = { build: "Build Update", general: "General Update", photos: "Photos" };

export const journeyChipLabel = (kind: unknown) => CHIPS[normalizeKind(kind)];

/** What someone did to which car, as the feed says it beside their name. */
export function journeyFeedContext(kind: unknown, car: string, update: string) {
  switch (normalizeKind(kind)) {
    case "general":
      return car ? `posted an update on their ${car}` : "posted an update";
    case "photos":
      return car ? `posted photos of their ${car}` : "posted photos";
    default:
      return [car, update].filter(Boolean).join(" · ");
  }
}
