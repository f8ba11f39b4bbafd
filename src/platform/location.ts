import * as Location from "expo-location";

export type Position = { lat: number; lng: number; at: number };

const toPosition = ({ coords, timestamp }: Location.LocationObject): Position => ({
  lat: coords.latitude,
  lng: coords.longitude,
  at: timestamp,
});

/** Whether the app may know where the device is; `requestLocation` asks the member if need be. */
export const mayLocate = async () => (await Location.getForegroundPermissionsAsync()).granted;
export const requestLocation = async () => (await Location.requestForegroundPermissionsAsync()).granted;

export async function lastPosition() {
  const known = await Location.getLastKnownPositionAsync();
  return known && toPosition(known);
}

export const currentPosition = async () =>
  toPosition(await Location.getCurrentPositionAsync({ accuracy: Location.Accuracy.Balanced }));
