import { numeric, text } from "@/lib/read";
import type { ChatMessage } from "../types.rules";

/** Milliseconds from a number, a numeric text or a date text; NaN for anything else. */
export const readTime = (value: unknown) =>
  typeof value === "number" ? value : (numeric(value) ?? Date.parse(text(value)));

/** The time by which a thread is sorted and paged. */
export function sentAt({ timestamp, createdAt }: ChatMessage) {
  const time = readTime(timestamp);
  return Number.isNaN(time) ? readTime(createdAt) : time;
}

/**
 * The time that is displayed, and from which the minute for edits counts. The clubs client sends 0 when it is missing.
 */
export function sentAtMs({ timestamp, timestampISO, createdAt }: ChatMessage) {
  const time = numeric(timestamp) ?? 0;
  return time > 0 ? time : Date.parse(timestampISO || createdAt || text(timestamp));
}
