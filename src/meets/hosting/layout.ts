import { StyleSheet } from "react-native";
import { space } from "@/ui/kit/metrics";

/** Styles that the host's forms and console share. */
export const layout = StyleSheet.create({
  stack: { gap: space.s },
  card: { gap: space.s, padding: space.m },
  line: { flexDirection: "row", alignItems: "center", gap: space.s },
  pair: { flexDirection: "row", gap: space.s },
  fill: { flex: 1, minWidth: 0 },
  shrink: { flexShrink: 1 },
  /** One row of a list. */
  entry: { flexDirection: "row", alignItems: "center", gap: space.m, minHeight: 48 },
});
