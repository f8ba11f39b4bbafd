import { hideAsync, preventAutoHideAsync } from "expo-splash-screen";

export function holdSplash() {
  preventAutoHideAsync().catch(() => {}); // the splash screen may already be hidden
}

export function hideSplash() {
  hideAsync().catch(() => {});
}
