import type { ComponentType, Ref } from "react";
import { Pressable, type PressableProps, type View } from "react-native";

export type LightPressableProps = PressableProps & { ref?: Ref<View> };

/** To a Pressable what a Box is to a View: in a browser, one that only takes taps costs a fraction. */
export const LightPressable: ComponentType<LightPressableProps> = Pressable;
