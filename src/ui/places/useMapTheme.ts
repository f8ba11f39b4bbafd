import { useEffect, useSyncExternalStore } from "react";
import { currentMapTheme, getMapTheme, onMapTheme } from "./mapTheme";

export function useMapTheme() {
  useEffect(() => void getMapTheme(), []);
  return useSyncExternalStore(onMapTheme, currentMapTheme, currentMapTheme);
}
