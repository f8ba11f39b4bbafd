import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from "react-native";

type Props = { label?: string; onPress: () => void; style?: StyleProp<ViewStyle> };

/** The area around a sheet, menu or dialog, which closes it when pressed. */
export const Backdrop = ({ label = "Close", onPress, style }: Props) => (
  <Pressable
    role="button"
    aria-label={label}
    onPress={onPress}
    // VoiceOver's default is a touch in the backdrop's middle, which the sheet or dialog covers.
    onAccessibilityTap={onPress}
    style={[StyleSheet.absoluteFill, style]}
  />
);
