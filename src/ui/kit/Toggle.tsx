import { Switch, type SwitchProps } from "react-native";
import { tap } from "@/platform/haptics";
import { C } from "../theme";

type Props = { label: string; value: boolean; onChange: (value: boolean) => void; disabled?: boolean };

const THUMB = "#ffffff";
// Only browsers know it: without it, theirs turns green.
const inBrowsers = { activeThumbColor: THUMB } as SwitchProps;

/** A switch. What stands beside it says what for; `label` says it to screen readers. */
export function Toggle({ label, value, onChange, disabled }: Props) {
  return (
    <Switch
      {...inBrowsers}
      aria-label={label}
      value={value}
      disabled={disabled}
      onValueChange={(value) => {
        tap();
        onChange(value);
      }}
      trackColor={{ false: C.border, true: C.orange }}
      thumbColor={THUMB}
    />
  );
}
