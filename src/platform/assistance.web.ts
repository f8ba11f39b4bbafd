/** A browser doesn't tell. */
export const usesScreenReader = () => false;

export const prefersStill = () => matchMedia("(prefers-reduced-motion: reduce)").matches;
