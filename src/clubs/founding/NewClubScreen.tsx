import { toggled } from "@/lib/lists";
import { Chip } from "@/ui/kit/Chip";
import { Field, Labelled } from "@/ui/kit/Field";
import { FormError } from "@/ui/kit/FormError";
import { PrimaryButton } from "@/ui/kit/PrimaryButton";
import { Wrap } from "@/ui/kit/Wrap";
import { Page } from "@/ui/Page";
import { C } from "@/ui/theme";
import { CLUB_CATEGORY_CHIPS } from "../clubs.rules";
import { IconLine } from "../IconLine";
import { ClubReachEditor } from "../reach/ClubReachEditor";
import { useNewClub } from "./useNewClub";

export function NewClubScreen() {
  const { form, change, error, busy, created, create } = useNewClub();
  return (
    <Page title="Start A Club" scroll>
      <Field
        label="CLUB NAME"
        placeholder="Lakeshore Drivers"
        autoCapitalize="words"
        value={form.name}
        onChangeText={(name) => change({ name })}
      />
      <Labelled label="WHO IT'S FOR">
        <ClubReachEditor value={form.reach} onChange={(reach) => change({ reach })} />
      </Labelled>
      <Field
        label="WHAT IS IT"
        placeholder="Who it's for, what you actually do, how often you meet."
        multiline
        value={form.description}
        onChangeText={(description) => change({ description })}
      />
      <Labelled label="WHO CAN JOIN">
        <Wrap>
          {CLUB_CATEGORY_CHIPS.map((category) => (
            <Chip
              key={category}
              label={category}
              active={form.categories.includes(category)}
              onPress={() => change({ categories: toggled(form.categories, category) })}
            />
          ))}
        </Wrap>
      </Labelled>
      <Field
        label="RULES"
        placeholder={"One per line.\nNo burnouts in the lot.\nEveryone leaves together."}
        multiline
        value={form.rules}
        onChangeText={(rules) => change({ rules })}
      />
      <IconLine
        icon="information-circle-outline"
        color={C.fgMuted}
        words="Free to start. Paid membership clubs need an approved business registration and payouts set up — you can turn that on later from the web."
      />
      <FormError>{error}</FormError>
      <PrimaryButton label="CREATE CLUB" busy={busy} disabled={created} onPress={create} />
    </Page>
  );
}
