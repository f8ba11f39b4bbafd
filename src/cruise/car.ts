// Until drives are navigated, a car's display shows nothing of the app.
export function registerAutoPlay() {}
