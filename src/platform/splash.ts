import { hideAsync, preventAutoHideAsync } from "expo-splash-screen";

export function holdSplash() {
  preventAutoHideAsync().catch(() => {}); // it may be gone already
}

export function hideSplash() {
  hideAsync().catch(() => {});
}
