import { remove, write } from "@/platform/secureStore";

const KEY = "zv.trip.active.v1";

/** The drive under way. Nothing reads it back. */
export const storeTripCopy = (trip: object | null) => void write(KEY, JSON.stringify(trip)).catch(() => {});

/** An app that was ended during a drive leaves the copy behind. */
export const dropTripCopy = () => void remove(KEY).catch(() => {});
