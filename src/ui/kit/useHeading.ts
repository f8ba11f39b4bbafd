import { createContext, type Ref, use } from "react";
import type { Role, Text } from "react-native";
import { isWeb } from "@/platform/device";

/** Registers the headings of a modal window, so that a screen reader can start at the first one. */
export const WindowHeadings = createContext<Ref<Text>>(null);

/** The extra props of a text whose role is "heading". Browsers need the heading's level: 1 for the page's title. */
export function useHeading(role?: Role, level = 2) {
  if (role !== "heading") return null;
  return isWeb ? { "aria-level": level } : { ref: use(WindowHeadings) };
}
