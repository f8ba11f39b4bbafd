/** A phone's ways back all go through the navigation, which asks the screen. */
export const holdBrowserBack = (_listener: () => void) => () => {};
