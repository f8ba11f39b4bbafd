import { keepDigits, keepMoneyChars } from "@/lib/money";
import { DOOR_CURRENCIES, type DoorCurrency, doorPayload, fmtDoorFee } from "@/meets/doorFee.rules";
import { Chip } from "@/ui/kit/Chip";
import { Labelled } from "@/ui/kit/Field";
import { Input } from "@/ui/kit/Input";
import { Wrap } from "@/ui/kit/Wrap";

type DoorProps = {
  price: string;
  onPrice: (typed: string) => void;
  currency: DoorCurrency;
  onCurrency: (currency: DoorCurrency) => void;
  /** Returns the text that shows how a valid price will be displayed. */
  preview: (fee: string) => string;
};

export function DoorPriceField({ price, onPrice, currency, onCurrency, preview }: DoorProps) {
  const door = doorPayload("door", price, currency);
  const hint =
    "error" in door
      ? "What you charge at the gate. Nothing is charged in the app."
      : preview(fmtDoorFee(door.price, currency));
  return (
    <Labelled label="PRICE AT THE DOOR" hint={hint}>
      <Input
        label="Price at the door"
        placeholder="e.g. 10"
        inputMode="decimal"
        value={price}
        onChangeText={(typed) => onPrice(keepMoneyChars(typed))}
      />
      <Wrap>
        {DOOR_CURRENCIES.map((code) => (
          <Chip key={code} label={code} active={code === currency} onPress={() => onCurrency(code)} />
        ))}
      </Wrap>
    </Labelled>
  );
}

type CapacityProps = { value: string; onChange: (typed: string) => void; hint: string };

export function CapacityField({ value, onChange, hint }: CapacityProps) {
  return (
    <Labelled label="CAPACITY" hint={hint}>
      <Input
        label="Capacity, the most people who can RSVP, optional"
        placeholder="Optional — e.g. 40"
        inputMode="numeric"
        value={value}
        onChangeText={(typed) => onChange(keepDigits(typed))}
      />
    </Labelled>
  );
}
