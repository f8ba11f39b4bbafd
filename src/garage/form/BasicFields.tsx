import { toggled } from "@/lib/lists";
import { Chip } from "@/ui/kit/Chip";
import { Field, Labelled } from "@/ui/kit/Field";
import { Wrap } from "@/ui/kit/Wrap";
import { MileagePrivacyToggle } from "../MileagePrivacyToggle";
import { VEHICLE_ROLES } from "../vocabulary.rules";
import { trimLooksLikeColour } from "./pickers.rules";
import { Select } from "./Select";
import type { VehicleFormState } from "./useVehicleForm";

type Props = { form: VehicleFormState };

export function ModelFields({ form }: Props) {
  const { draft, openPicker, loadingMakes, loadingModels } = form;
  return (
    <>
      <Select
        label="MAKE"
        value={draft.makeName}
        placeholder={loadingMakes ? "Loading makes..." : "Choose a make"}
        loading={loadingMakes}
        onPress={() => openPicker("make")}
      />
      <Select
        label="MODEL"
        value={draft.modelName}
        placeholder={draft.makeId ? "Choose a model" : "Pick a make first"}
        disabled={!draft.makeId}
        loading={loadingModels}
        onPress={() => openPicker("model")}
      />
      <Select
        label="YEAR"
        value={String(draft.year ?? "")}
        placeholder={draft.modelId ? "Choose a year" : "Pick a model first"}
        disabled={!draft.modelId}
        onPress={() => openPicker("year")}
      />
    </>
  );
}

function TrimFields({ form: { draft, change, openPicker, trims, colors } }: Props) {
  const typed = {
    autoCorrect: false,
    value: draft.trim,
    onChangeText: (trim: string) => change({ trim }),
    hint: trimLooksLikeColour(draft.trim, colors) ? "Looks like a colour — set it under Colour instead." : undefined,
  };
  if (!trims.length) return <Field label="TRIM" placeholder="Competition, Type S, Track Pack..." {...typed} />;
  return (
    <>
      <Select
        label="TRIM"
        value={draft.typesTrim ? "Other…" : draft.trim}
        placeholder="Choose a trim"
        onPress={() => openPicker("trim")}
      />
      {draft.typesTrim ? <Field label="TRIM, AS WRITTEN" placeholder="A91 Edition, Track Pack..." {...typed} /> : null}
    </>
  );
}

export function BasicFields({ form }: Props) {
  const { draft, change, openPicker } = form;
  return (
    <>
      <ModelFields form={form} />
      <TrimFields form={form} />
      <Select label="COLOUR" value={draft.color} placeholder="Choose a colour" onPress={() => openPicker("color")} />
      <Labelled label="WHAT IT IS FOR" hint="Pick as many as fit.">
        <Wrap>
          {VEHICLE_ROLES.map(({ value, label }) => (
            <Chip
              key={value}
              label={label}
              active={draft.vehicleRole.includes(value)}
              onPress={() => change({ vehicleRole: toggled(draft.vehicleRole, value) })}
            />
          ))}
        </Wrap>
      </Labelled>
      <Field
        label="MILEAGE"
        placeholder="km on the clock"
        keyboardType="number-pad"
        value={draft.mileage}
        onChangeText={(mileage) => change({ mileage })}
      />
      <MileagePrivacyToggle
        mileagePrivate={draft.mileagePrivate}
        onChange={(mileagePrivate) => change({ mileagePrivate })}
      />
      <Field
        label="ABOUT THIS CAR"
        placeholder="What it is, what you have done to it, what is next..."
        multiline
        value={draft.description}
        onChangeText={(description) => change({ description })}
      />
    </>
  );
}
