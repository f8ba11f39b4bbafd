import { ActivityIndicator, StyleSheet } from "react-native";
import { C } from "../theme";

/** Fills a page whose shape isn't known before it has loaded. */
export const PageSpinner = () => (
  <ActivityIndicator accessibilityLabel="Loading" size="large" color={C.orange} style={styles.page} />
);

const styles = StyleSheet.create({ page: { flex: 1 } });
