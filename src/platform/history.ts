/** Only needed in browsers. */
export function keepBackInApp() {}
