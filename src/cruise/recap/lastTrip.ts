import type { TripSummary } from "@/cruise/trips/trip.rules";
import { memberStore } from "@/lib/memberCache";

/** The drive whose recap is shown. It is cleared when the account changes. */
export const lastTrip = memberStore<TripSummary | null>(null);

export const showRecap = lastTrip.set;
