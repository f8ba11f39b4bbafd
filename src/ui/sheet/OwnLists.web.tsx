import type { PropsWithChildren, ReactNode } from "react";
// @ts-expect-error it brings no types
import * as context from "react-native-web/dist/vendor/react-native/VirtualizedList/VirtualizedListContext";

/** A list in a list leaves the scrolling to the outer one. Those of a window opened from a row scroll by themselves. */
export const OwnLists: (props: PropsWithChildren) => ReactNode = context.VirtualizedListContextResetter;
