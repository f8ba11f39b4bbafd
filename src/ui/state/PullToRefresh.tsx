import { RefreshControl, type RefreshControlProps } from "react-native";
import { C } from "../theme";

/** For a list's `refreshControl`. */
export function PullToRefresh(props: RefreshControlProps) {
  return <RefreshControl tintColor={C.orange} colors={[C.orange]} progressBackgroundColor={C.surface} {...props} />;
}
