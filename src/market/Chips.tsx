import { Chip } from "@/ui/kit/Chip";
import { Wrap } from "@/ui/kit/Wrap";

type Props<Value> = {
  values: readonly Value[];
  labelOf?: (value: Value) => string;
  chosen: unknown;
  onChoose: (value: Value) => void;
};

export function Chips<Value extends string | number>({ values, labelOf = String, chosen, onChoose }: Props<Value>) {
  return (
    <Wrap>
      {values.map((value) => (
        <Chip key={value} label={labelOf(value)} active={value === chosen} onPress={() => onChoose(value)} />
      ))}
    </Wrap>
  );
}
