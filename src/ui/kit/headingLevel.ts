import type { Role } from "react-native";
import { isWeb } from "@/platform/device";

/** Browsers tell a page's own title from those of its parts; React Native knows one kind. */
export const headingLevel = (role?: Role, level = 2) => (isWeb && role === "heading" ? { "aria-level": level } : null);
