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

// Without `maximumAge`, a browser may return a cached position of any age.
const readPosition = (options?: Location.LocationOptions) =>
  Location.getCurrentPositionAsync({
    accuracy: Location.Accuracy.Balanced,
    ...(isWeb && { maximumAge: 0 }),
    ...options,
  });

/** Whether the app has access to the position. `requestLocation` also asks the member if necessary. */
export const mayLocate = async () => (await Location.getForegroundPermissionsAsync()).granted;
export const requestLocation = async () => (await Location.requestForegroundPermissionsAsync()).granted;

/** Like the two functions above, for screens that also need to know whether the system will still ask. */
export const locationAccess = () => Location.getForegroundPermissionsAsync();
export const requestLocationAccess = () => Location.requestForegroundPermissionsAsync();

export async function lastPosition() {
  // A browser has no last known position until the page has requested one.
  const known =
    (await Location.getLastKnownPositionAsync()) ??
    (isWeb ? await withTimeout(3000, readPosition()).catch(() => null) : null);
  return known && toPosition(known);
}

/**
 * The last known position if it is at most `maxAge` milliseconds old, else a new one. It fails while location is off:
 * Android doesn't ask to switch it on.
 */
export const recentFix = async (maxAge: number) =>
  toFix(
    (await Location.getLastKnownPositionAsync({ maxAge })) ??
      (await readPosition({ mayShowUserSettingsDialog: false })),
  );

export const currentPosition = async () => toPosition(await readPosition());

/** Like `requestLocation`; "blocked" means that access can only be granted in the system's settings. */
export async function locationPermission() {
  const { granted, canAskAgain } = await Location.requestForegroundPermissionsAsync();
  if (granted) return "granted";
  return canAskAgain === false ? "blocked" : "refused";
}

/** Whether location is on for the whole phone. Android doesn't tell a running watch. */
export const isLocationOn = () => Location.hasServicesEnabledAsync();

/** Whether the member allows only their approximate position, which can be kilometres off and never gets accurate. */
export async function isLocationApproximate() {
  const { ios, android } = await Location.getForegroundPermissionsAsync();
  return ios?.accuracy === "reduced" || android?.accuracy === "coarse";
}

/** The last known position if it is at most `maxAge` milliseconds old, else null. Never turns on the GPS receiver. */
export async function lastPositionWithin(maxAge: number) {
  const known = await Location.getLastKnownPositionAsync({ maxAge });
  return known && toFix(known);
}
