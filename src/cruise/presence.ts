// Until drives are shared, the app never runs for them in the background.
export function trackAppLaunch() {}
