import * as Location from "expo-location";
import { withTimeout } from "@/lib/deadline";
import { isWeb } from "./device";
import { toFix } from "./fix";

export type Position = { lat: number; lng: number; at: number };

const toPosition = ({ coords, timestamp }: Location.LocationObject): Position => ({
  lat: coords.latitude,
  lng: coords.longitude,
  at: timestamp,
});

// Without `maximumAge`, a browser may answer with a position of any age.
const readPosition = () =>
  Location.getCurrentPositionAsync({ accuracy: Location.Accuracy.Balanced, ...(isWeb && { maximumAge: 0 }) });

/** Whether the app may know where the device is; `requestLocation` asks the member if need be. */
export const mayLocate = async () => (await Location.getForegroundPermissionsAsync()).granted;
export const requestLocation = async () => (await Location.requestForegroundPermissionsAsync()).granted;

/** The same two, for a screen that also shows whether the system will still ask. */
export const locationAccess = () => Location.getForegroundPermissionsAsync();
export const requestLocationAccess = () => Location.requestForegroundPermissionsAsync();

export async function lastPosition() {
  // A browser has no last position until the page has read one.
  const known =
    (await Location.getLastKnownPositionAsync()) ??
    (isWeb ? await withTimeout(3000, readPosition()).catch(() => null) : null);
  return known && toPosition(known);
}

/** The last position while it is no older than `maxAge` milliseconds, else a new one. */
export const recentFix = async (maxAge: number) =>
  toFix((await Location.getLastKnownPositionAsync({ maxAge })) ?? (await readPosition()));

export const currentPosition = async () => toPosition(await readPosition());

/** Like `requestLocation`; "blocked" when only the system's settings can grant it. */
export async function locationPermission() {
  const { granted, canAskAgain } = await Location.requestForegroundPermissionsAsync();
  if (granted) return "granted";
  return canAskAgain === false ? "blocked" : "refused";
}

/** The last position while it is no older than `maxAge` milliseconds. Never starts the receiver. */
export async function lastPositionWithin(maxAge: number) {
  const known = await Location.getLastKnownPositionAsync({ maxAge });
  return known && toFix(known);
}
