import { isWeb } from "@/platform/device";

/** Tells screen readers that a button is on or off. A browser knows no selected button, a phone no pressed one. */
export const switchedOn = (on: boolean | undefined) => (isWeb ? { "aria-pressed": on } : { "aria-selected": on });
