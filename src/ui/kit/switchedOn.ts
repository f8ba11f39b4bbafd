import { isIos, isWeb } from "@/platform/device";

/** Tells screen readers whether a toggle button is on. Browsers use `aria-pressed` for that, phones `aria-selected`. */
export const switchedOn = (on: boolean | undefined) => (isWeb ? { "aria-pressed": on } : { "aria-selected": on });

/** VoiceOver doesn't announce the role "tab", and then not even that it is a button. */
export const asTab = (on: boolean) => ({ role: isIos ? "button" : "tab", "aria-selected": on }) as const;
