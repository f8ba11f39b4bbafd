import { isWeb } from "@/platform/device";

/**
 * For the input whose return key submits the form. In a browser it keeps the focus, so that a failed entry can be
 * corrected.
 */
export const LAST_ENTRY = { returnKeyType: "go", blurOnSubmit: !isWeb } as const;
