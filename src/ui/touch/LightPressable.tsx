import type { ComponentType, Ref } from "react";
import { Pressable, type PressableProps, type View } from "react-native";

export type LightPressableProps = PressableProps & { ref?: Ref<View> };

/**
 * A Pressable that a browser renders in a fraction of the time when it only handles presses, for items that lists
 * repeat many times.
 */
export const LightPressable: ComponentType<LightPressableProps> = Pressable;
