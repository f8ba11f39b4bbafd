import { numeric, type Raw, text } from "@/lib/read";
import { voiceOf } from "../voice/voice.rules";

function readFound({ id, senderUserId, timestamp, timestampISO }: Raw) {
  if (typeof id !== "string") return null;
  return { id, senderUserId: text(senderUserId), sentAt: numeric(timestamp) || Date.parse(text(timestampISO)) || null };
}

export function readHit(raw: Raw) {
  const found = readFound(raw);
  return found && { ...found, snippet: text(raw.snippet) };
}

export function readMediaItem(raw: Raw) {
  const found = readFound(raw);
  const voice = voiceOf({ type: "voice", voice: raw.voice });
  return found && { ...found, url: text(raw.url), text: text(raw.text), voice };
}

export type SearchHit = NonNullable<ReturnType<typeof readHit>>;
export type MediaItem = NonNullable<ReturnType<typeof readMediaItem>>;

/** A short date in the device's locale, with the year only when it isn't the current one. */
export function foundDate(sentAt: number | null, now = new Date()) {
  if (!sentAt) return "";
  const date = new Date(sentAt);
  const year = date.getFullYear() === now.getFullYear() ? undefined : "numeric";
  return date.toLocaleDateString(undefined, { month: "short", day: "numeric", year });
}
