import { Pressable } from "react-native";
import { tap } from "@/platform/haptics";
import { Icon } from "@/ui/kit/Icon";
import { C } from "@/ui/theme";

type Props = { onPress: () => void; size?: number; color?: string; label?: string };

/** Leads to what can be done about a piece of content, reporting it included. */
export function ReportButton({ onPress, size = 20, color = C.fgSubtle, label = "More options" }: Props) {
  const side = size + 10;
  return (
    <Pressable
      role="button"
      aria-label={label}
      hitSlop={10}
      onPress={() => {
        tap();
        onPress();
      }}
      style={{ width: side, height: side, alignItems: "center", justifyContent: "center" }}
    >
      <Icon name="ellipsis-horizontal" size={size} color={color} />
    </Pressable>
  );
}
