import { isIos, isWeb } from "@/platform/device";

// Android reads any labelled view, alone or with the button around it, and would stop at an accessible one once more.
const READ = isWeb ? null : isIos ? { accessible: true } : { collapsable: false };

/** For a `View` or `Box` around a drawing that means something: a screen reader says the label in its place. */
export const asImage = (label?: string) => ({ role: "img", "aria-label": label, ...READ }) as const;
