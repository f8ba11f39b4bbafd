import { setStringAsync } from "expo-clipboard";

/** Copies a text, and resolves to whether that worked. */
export const copy = (text: string) => setStringAsync(text).catch(() => false);
