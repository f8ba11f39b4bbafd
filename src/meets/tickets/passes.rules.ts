import { oneOf, text } from "@/lib/read";
import type { Audience } from "../dates/multiDay.rules";

// The names of the ticket types, for all screens. "driver" is the holder of a car ticket.

export type SessionAudience = Audience | "all";

export const AUDIENCES = ["driver", "spectator"] as const;
export const PASS_LABELS = { driver: "Car ticket", spectator: "Spectator ticket" } as const;
export const PASS_PLURALS = { driver: "Car tickets", spectator: "Spectator tickets" } as const;
export const HEADCOUNT_NOUNS = { driver: ["car", "cars"], spectator: ["spectator", "spectators"] } as const;
export const SESSION_AUDIENCE_LABELS = { all: "Everyone", ...PASS_PLURALS } as const;

export const lowerFirst = (value: unknown) => text(value).charAt(0).toLowerCase() + text(value).slice(1);

/** @public */
export const MIXED_PASSES_NOTE = `${PASS_PLURALS.driver} and ${lowerFirst(PASS_PLURALS.spectator)} need separate orders.`;

export const parsePassAudience = (value: unknown): Audience | null => oneOf(AUDIENCES, value);

export function passLabel(value: unknown) {
  const audience = parsePassAudience(value);
  return audience && PASS_LABELS[audience];
}

export function passPlural(value: unknown) {
  const audience = parsePassAudience(value);
  return audience && PASS_PLURALS[audience];
}

export const headcount = (audience: Audience, count: number) =>
  `${count} ${HEADCOUNT_NOUNS[audience][count === 1 ? 0 : 1]}`;

/** @public */
export const passCountsLine = ({ drivers, spectators }: { drivers: number; spectators: number }) =>
  `${headcount("driver", drivers)} · ${headcount("spectator", spectators)}`;
