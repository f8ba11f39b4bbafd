import { numeric, text } from "@/lib/read";
import type { ChatMessage } from "../types.rules";

/** Milliseconds from a number, a numeric text or a date text; NaN for anything else. */
export const readTime = (value: unknown) =>
  typeof value === "number" ? value : (numeric(value) ?? Date.parse(text(value)));

/** The time that orders and pages a thread. */
export function sentAt({ timestamp, createdAt }: ChatMessage) {
  const time = readTime(timestamp);
  return Number.isNaN(time) ? readTime(createdAt) : time;
}

/** The time that is shown, and that starts the minute for edits. The clubs client gives 0 for a missing one. */
export function sentAtMs({ timestamp, timestampISO, createdAt }: ChatMessage) {
  const time = numeric(timestamp) ?? 0;
  return time > 0 ? time : Date.parse(timestampISO || createdAt || text(timestamp));
}
