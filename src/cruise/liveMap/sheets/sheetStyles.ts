import { StyleSheet } from "react-native";
import { space } from "@/ui/kit/metrics";

export const sheetStyles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: space.m },
  actions: { flexDirection: "row", gap: space.s, marginTop: space.s },
  fill: { flex: 1 },
});
