import * as Updates from "expo-updates";

export const updatesOn = () => Updates.isEnabled && !__DEV__;
export const updateId = () => Updates.updateId;

/** Fetches newer code and tells whether it waits to be started. */
export async function fetchNewCode() {
  const { isAvailable } = await Updates.checkForUpdateAsync();
  return isAvailable && (await Updates.fetchUpdateAsync()).isNew;
}

/** Starts the app's code again. */
export const restart = () => Updates.reloadAsync();
