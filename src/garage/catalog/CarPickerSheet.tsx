import type { ComponentProps } from "react";
import { useWindowDimensions, View } from "react-native";
import { Sheet } from "@/ui/sheet/Sheet";
import { CarPicker } from "./CarPicker";

type Props = ComponentProps<typeof CarPicker> & { open: boolean; onClose: () => void };

/** Starts at the list of makes each time it opens. */
export function CarPickerSheet({ open, onClose, ...picker }: Props) {
  const height = Math.round(0.62 * useWindowDimensions().height);
  return (
    <Sheet open={open} onClose={onClose}>
      <View style={{ height, flexShrink: 1 }}>
        <CarPicker {...picker} />
      </View>
    </Sheet>
  );
}
