import { Chip } from "@/ui/kit/Chip";
import { Labelled } from "@/ui/kit/Field";
import { Wrap } from "@/ui/kit/Wrap";
import { COUNTRY_CHOICES } from "@/ui/places/regions.rules";

type Choice = { value: string; onChange: (key: string) => void };
type Props = Choice & { label: string; options: { key: string; label: string }[] };

/** A form field whose value is one of a few chips. */
export function ChipField({ label, options, value, onChange }: Props) {
  return (
    <Labelled label={label}>
      <Wrap role="radiogroup" aria-label={label}>
        {options.map(({ key, label }) => (
          <Chip key={key} role="radio" label={label} active={key === value} onPress={() => onChange(key)} />
        ))}
      </Wrap>
    </Labelled>
  );
}

const COUNTRIES = COUNTRY_CHOICES.map((country) => ({ key: country, label: country }));

export const CountryField = (choice: Choice) => <ChipField label="COUNTRY" options={COUNTRIES} {...choice} />;
