import { remove, set } from "@/platform/keychain";

const KEY = "zv.trip.active.v1";

/**
 * Stores the current drive. The app never reads it back, so the phone may refuse it for its length: `secureStore` would
 * split it, and on Android each of the hundred parts writes the whole store to the flash memory again.
 */
export const storeTripCopy = (trip: object | null) => void set(KEY, JSON.stringify(trip)).catch(() => {});

/** Removes the copy that remains when the app was closed during a drive. */
export const dropTripCopy = () => void remove(KEY).catch(() => {});
