import { Icon } from "@/ui/kit/Icon";
import { Tappable } from "@/ui/kit/Tappable";
import { C } from "@/ui/theme";

type Props = {
  onPress: () => void;
  size?: number;
  color?: string;
  label?: string;
  /** Takes up all that fingers find, as beside other buttons. */
  roomy?: boolean;
};

const TARGET = 44;

/** Leads to what can be done about a piece of content, reporting it included. */
export function ReportButton({ onPress, size = 20, color = C.fgSubtle, label = "More options", roomy = false }: Props) {
  // It takes little room, while fingers find more: a browser knows no `hitSlop`.
  const margin = roomy ? 0 : (size + 10 - TARGET) / 2;
  return (
    <Tappable
      role="button"
      aria-label={label}
      hitSlop={roomy ? 0 : Math.max(0, 10 + margin)}
      onPress={onPress}
      style={{ width: TARGET, height: TARGET, margin, alignItems: "center", justifyContent: "center" }}
    >
      <Icon name="ellipsis-horizontal" size={size} color={color} />
    </Tappable>
  );
}
