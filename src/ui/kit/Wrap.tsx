import { StyleSheet, View, type ViewProps } from "react-native";
import { space } from "./metrics";

/** A row of chips, badges or tiles that takes as many lines as it needs. */
export const Wrap = ({ gap = space.s, style, ...props }: ViewProps & { gap?: number }) => (
  <View {...props} style={[styles.wrap, { gap }, style]} />
);

const styles = StyleSheet.create({ wrap: { flexDirection: "row", flexWrap: "wrap" } });
