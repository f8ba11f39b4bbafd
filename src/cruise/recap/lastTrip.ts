import type { TripSummary } from "@/cruise/trips/trip.rules";
import { memberStore } from "@/lib/memberCache";

/** The drive whose recap is showing. An account change drops it. */
export const lastTrip = memberStore<TripSummary | null>(null);

export const showRecap = lastTrip.set;
