import { isWeb } from "@/platform/device";

/** The input whose return key sends the form. In a browser the cursor stays there, for whoever has to try again. */
export const LAST_ENTRY = { returnKeyType: "go", blurOnSubmit: !isWeb } as const;
