import { isIos, isWeb } from "@/platform/device";

/** Tells screen readers that a button is on or off. A browser knows no selected button, a phone no pressed one. */
export const switchedOn = (on: boolean | undefined) => (isWeb ? { "aria-pressed": on } : { "aria-selected": on });

/** VoiceOver knows no tabs, and would call one neither that nor a button. */
export const asTab = (on: boolean) => ({ role: isIos ? "button" : "tab", "aria-selected": on }) as const;
