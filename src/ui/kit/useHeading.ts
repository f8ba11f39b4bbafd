import { createContext, type Ref, use } from "react";
import type { Role, Text } from "react-native";
import { isWeb } from "@/platform/device";

/** Collects the headings of a window, so that a screen reader can begin at the first. */
export const WindowHeadings = createContext<Ref<Text>>(null);

/** What a text with that role needs besides. Browsers tell a page's own title from those of its parts. */
export function useHeading(role?: Role, level = 2) {
  if (role !== "heading") return null;
  return isWeb ? { "aria-level": level } : { ref: use(WindowHeadings) };
}
