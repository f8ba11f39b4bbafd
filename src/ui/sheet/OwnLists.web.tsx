import type { PropsWithChildren, ReactNode } from "react";
// @ts-expect-error it brings no types
import * as context from "react-native-web/dist/vendor/react-native/VirtualizedList/VirtualizedListContext";

/**
 * react-native-web lets nested lists scroll with the outer one. This resets that for a window opened from a list's row,
 * whose lists must scroll by themselves.
 */
export const OwnLists: (props: PropsWithChildren) => ReactNode = context.VirtualizedListContextResetter;
