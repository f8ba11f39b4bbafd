import { StyleSheet } from "react-native";
import { Spinner } from "../kit/Spinner";

/** A spinner that fills the page, for content whose shape isn't known in advance. */
export const PageSpinner = () => <Spinner size="large" style={styles.page} />;

const styles = StyleSheet.create({ page: { flex: 1 } });
