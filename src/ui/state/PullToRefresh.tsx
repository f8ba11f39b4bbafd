import { RefreshControl, type RefreshControlProps } from "react-native";
import { C } from "../theme";

/** A `RefreshControl` in the app's colours. */
export function PullToRefresh(props: RefreshControlProps) {
  return <RefreshControl tintColor={C.orange} colors={[C.orange]} progressBackgroundColor={C.surface} {...props} />;
}
