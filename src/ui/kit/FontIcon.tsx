import Ionicons from "@expo/vector-icons/Ionicons";
import type { ComponentProps } from "react";

export type FontIconProps = { name: ComponentProps<typeof Ionicons>["name"]; size: number; color: string };

export const FontIcon = (props: FontIconProps) => <Ionicons {...props} style={{ lineHeight: props.size }} />;
