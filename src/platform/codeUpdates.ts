import * as Updates from "expo-updates";
import { Image } from "react-native";

export const updatesOn = () => Updates.isEnabled && !__DEV__;
export const updateId = () => Updates.updateId;
export const runtimeVersion = () => Updates.runtimeVersion;

/** When the running code was made; null for the code that the installed package brought. */
export const codeMadeAt = () => (Updates.isEmbeddedLaunch ? null : Updates.createdAt);

/** Fetches newer code, if there is any, and tells whether it waits to be started. */
export async function fetchNewCode() {
  const { isAvailable } = await Updates.checkForUpdateAsync();
  if (isAvailable) await Updates.fetchUpdateAsync();
  return isAvailable;
}

const LOGO_SIZE = 84;

/** Starts the app's code again. Meanwhile the system shows that colour and logo. */
export function restart(colour: string, logo?: number) {
  const url = logo && Image.resolveAssetSource(logo).uri;
  const image = url ? { image: { url, width: LOGO_SIZE, height: LOGO_SIZE } } : {};
  return Updates.reloadAsync({ reloadScreenOptions: { backgroundColor: colour, ...image } });
}
