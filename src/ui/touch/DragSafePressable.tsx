import type { ComponentType, Ref } from "react";
import { Pressable, type PressableProps, type View } from "react-native";

export type DragSafePressableProps = PressableProps & { ref?: Ref<View> };

/** A Pressable that a browser doesn't press when a drag with the mouse or the selecting of text ends on it. */
export const DragSafePressable: ComponentType<DragSafePressableProps> = Pressable;
