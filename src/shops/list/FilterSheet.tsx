import { ScrollView, StyleSheet } from "react-native";
import { counted } from "@/lib/text";
import { Chip } from "@/ui/kit/Chip";
import { Labelled } from "@/ui/kit/Field";
import { space } from "@/ui/kit/metrics";
import { PrimaryButton } from "@/ui/kit/PrimaryButton";
import { Wrap } from "@/ui/kit/Wrap";
import { Sheet } from "@/ui/sheet/Sheet";
import { SHOP_SORTS, type ShopFilters } from "./list.rules";

type Props = {
  open: boolean;
  filters: ShopFilters;
  cities: string[];
  /** The number of shops that match the filters. */
  count: number;
  onChange: (change: Partial<ShopFilters>) => void;
  onClose: () => void;
};

export function FilterSheet({ open, filters, cities, count, onChange, onClose }: Props) {
  return (
    <Sheet open={open} onClose={onClose}>
      <ScrollView contentContainerStyle={styles.groups}>
        <Labelled label="SORT">
          <Wrap>
            {SHOP_SORTS.map(({ key, label }) => (
              <Chip key={key} label={label} active={filters.sort === key} onPress={() => onChange({ sort: key })} />
            ))}
          </Wrap>
        </Labelled>
        <Labelled label="AVAILABILITY">
          <Wrap>
            <Chip label="Any" active={!filters.openOnly} onPress={() => onChange({ openOnly: false })} />
            <Chip label="Open right now" active={filters.openOnly} onPress={() => onChange({ openOnly: true })} />
          </Wrap>
        </Labelled>
        {cities.length > 0 ? (
          <Labelled label="CITY">
            <Wrap>
              {["", ...cities].map((city) => (
                <Chip
                  key={city}
                  label={city || "Anywhere"}
                  active={filters.city === city}
                  onPress={() => onChange({ city })}
                />
              ))}
            </Wrap>
          </Labelled>
        ) : null}
      </ScrollView>
      <PrimaryButton label={`SHOW ${counted(count, "shop").toUpperCase()}`} onPress={onClose} style={styles.show} />
    </Sheet>
  );
}

const styles = StyleSheet.create({ groups: { gap: space.l }, show: { marginTop: space.l } });
