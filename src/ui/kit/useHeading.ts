import { createContext, type Ref, use } from "react";
import type { Role, Text } from "react-native";
import { isWeb } from "@/platform/device";

/** Registers the headings of a window or sheet, so that a screen reader can start at the first one. */
export const WindowHeadings = createContext<Ref<Text>>(null);

/** The value for `WindowHeadings`, and the first of the headings that show. */
export function createHeadings() {
  const shown = new Set<Text>();
  return {
    first: () => [...shown][0],
    add(heading: Text | null) {
      if (heading) shown.add(heading);
      return () => void (heading && shown.delete(heading));
    },
  };
}

/** The extra props of a text whose role is "heading". Browsers need the heading's level: 1 for the page's title. */
export function useHeading(role?: Role, level = 2) {
  if (role !== "heading") return null;
  return isWeb ? { "aria-level": level } : { ref: use(WindowHeadings) };
}
