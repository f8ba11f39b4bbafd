/** A phone has no pages before the app. */
export function keepBackInApp() {}
