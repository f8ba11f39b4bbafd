import { remove, write } from "@/platform/secureStore";

const KEY = "zv.trip.active.v1";

/** Stores the current drive. The app never reads it back. */
export const storeTripCopy = (trip: object | null) => void write(KEY, JSON.stringify(trip)).catch(() => {});

/** Removes the copy that remains when the app was closed during a drive. */
export const dropTripCopy = () => void remove(KEY).catch(() => {});
