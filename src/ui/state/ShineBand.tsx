import { LinearGradient } from "expo-linear-gradient";
import { StyleSheet } from "react-native";
import { C } from "../theme";

export function ShineBand() {
  return (
    <LinearGradient
      colors={["transparent", C.shine, "transparent"]}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 0 }}
      style={StyleSheet.absoluteFill}
    />
  );
}
