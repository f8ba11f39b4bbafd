import { StyleSheet } from "react-native";
import { Spinner } from "../kit/Spinner";

/** Fills a page whose shape isn't known before it has loaded. */
export const PageSpinner = () => <Spinner size="large" style={styles.page} />;

const styles = StyleSheet.create({ page: { flex: 1 } });
