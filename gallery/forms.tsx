import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Chip } from "@/ui/kit/Chip";
import { ChoiceCard } from "@/ui/kit/ChoiceCard";
import { Field, Labelled } from "@/ui/kit/Field";
import { FormError } from "@/ui/kit/FormError";
import { Input } from "@/ui/kit/Input";
import { space } from "@/ui/kit/metrics";
import { SectionTitle } from "@/ui/kit/SectionTitle";
import { Segmented } from "@/ui/kit/Segmented";

const PACES = [
  { value: "easy", label: "Easy", icon: "leaf-outline" },
  { value: "brisk", label: "Brisk", icon: "speedometer-outline" },
  { value: "track", label: "Track", icon: "flag-outline" },
] as const;

export default function Forms() {
  const [about, setAbout] = useState("Coffee first, then the long way round.");
  const [pace, setPace] = useState("easy");
  const [dogs, setDogs] = useState(true);
  const choice = (value: string) => ({ chosen: pace === value, onPress: () => setPace(value) });
  return (
    <>
      <View style={styles.section}>
        <SectionTitle flush>Fields</SectionTitle>
        <Field label="Name" placeholder="What is the meet called?" />
        <Field label="City" defaultValue="Porto" hint="Only the city shows on your page." />
        <Field label="Email" defaultValue="marit@example" problem="That doesn't look like an email address." />
        <Field label="ABOUT" multiline counter maxLength={200} value={about} onChangeText={setAbout} />
        <Labelled label="WHO MAY COME" hint="Any control can have a field's label.">
          <View style={styles.chips}>
            <Chip label="Dogs" active={dogs} onPress={() => setDogs(!dogs)} />
          </View>
        </Labelled>
        <Input label="Search shops" icon="search" />
        <FormError>Could not save — try again</FormError>
      </View>
      <View style={styles.section}>
        <SectionTitle flush>Choices</SectionTitle>
        <Segmented label="Pace" options={PACES} value={pace} onChange={setPace} />
        <Segmented label="Pace" options={PACES} value={pace} onChange={setPace} disabled />
        <Segmented label="Pace" options={PACES} value={pace} onChange={setPace} look="split" />
        <View role="radiogroup" aria-label="Pace" style={styles.cards}>
          <ChoiceCard title="Easy" sub="Nobody gets left behind." {...choice("easy")} />
          <ChoiceCard title="Brisk" sub="We wait at every turn." mark="tick" {...choice("brisk")} />
          <ChoiceCard title="Track" plain {...choice("track")} />
        </View>
        <ChoiceCard title="Dogs welcome" mark="checkbox" chosen={dogs} onPress={() => setDogs(!dogs)} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: space.l, paddingHorizontal: space.l },
  chips: { flexDirection: "row" },
  cards: { gap: space.s },
});
