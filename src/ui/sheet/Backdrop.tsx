import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";

type Props = { label?: string; onPress: () => void; style?: StyleProp<ViewStyle> };

/** The area around what lies over a page; a press on it closes that. */
export const Backdrop = ({ label = "Close", onPress, style }: Props) => (
  <Pressable
    role="button"
    aria-label={label}
    onPress={onPress}
    // VoiceOver would touch its middle, where what it closes lies.
    onAccessibilityTap={onPress}
    style={[StyleSheet.absoluteFill, style]}
  />
);
