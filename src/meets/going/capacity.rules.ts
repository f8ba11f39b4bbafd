import { isRecord, number, numeric, record } from "@/lib/read";
import { isRecurringMeet, type MaybeMeet } from "../meet.rules";

const MAX_CAPACITY = 100_000;

const countsPerNight = (meet: MaybeMeet) => isRecurringMeet(meet) || isRecord(meet?.spotsLeftByDate);

/** Such as "12 of 40 spots left". Null when the meet has no limit. */
export function spotsLine(meet: MaybeMeet, date?: string | null) {
  const capacity = number(meet?.capacity);
  if (capacity <= 0) return null;
  const left = countsPerNight(meet) ? number(record(meet?.spotsLeftByDate)[date ?? ""], capacity) : meet?.spotsLeft;
  if (typeof left !== "number") return `${capacity} spots`;
  return left <= 0 ? "Full" : `${left} of ${capacity} spots left`;
}

export function isFullFor(meet: MaybeMeet, date?: string | null) {
  const capacity = number(meet?.capacity);
  if (capacity <= 0) return false;
  return date && countsPerNight(meet)
    ? number(record(meet?.spotsLeftByDate)[date], capacity) <= 0
    : meet?.isFull === true;
}

export const waitlistPlace = (meet: MaybeMeet) => numeric(record(meet?.waitlist).position) ?? "?";

/** Reads the capacity field of the host's forms. A value of null means no limit. */
export function parseCapacityInput(typed: string): { value: number | null } | { error: string } {
  const digits = typed.trim();
  if (!digits) return { value: null };
  if (!/^\d+$/.test(digits)) return { error: "Capacity should be a whole number of people." };
  const value = Number(digits);
  if (value < 1) return { error: "Capacity should be at least 1, or blank for no limit." };
  return value > MAX_CAPACITY ? { error: "That capacity is too large." } : { value };
}
