import * as Updates from "expo-updates";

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

/** Starts the app's code again. */
export const restart = () => Updates.reloadAsync();
