import { setStringAsync } from "expo-clipboard";

/** Tells whether the text is on the clipboard now. */
export const copy = (text: string) => setStringAsync(text).catch(() => false);
