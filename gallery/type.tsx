import { StyleSheet, View } from "react-native";
import { Display } from "@/ui/kit/Display";
import { space } from "@/ui/kit/metrics";
import { SectionTitle } from "@/ui/kit/SectionTitle";
import { Words } from "@/ui/kit/Words";
import { C } from "@/ui/theme";

const COLOURS = Object.keys(C) as (keyof typeof C)[];

export default function Type() {
  return (
    <>
      <View>
        <SectionTitle>Display</SectionTitle>
        <View style={styles.column}>
          <Display size={40}>Midnight run</Display>
          <Display size={28}>What are you driving?</Display>
          <Display size={23}>What are you posting?</Display>
          <Display size={22} color={C.orange}>
            Staff · Zentrova
          </Display>
          <Display>Upcoming meets</Display>
        </View>
      </View>
      <View>
        <SectionTitle>Words</SectionTitle>
        <View style={styles.column}>
          {(["title", "body", "label", "quiet", "caption", "overline", "danger"] as const).map((kind) => (
            <Words key={kind} kind={kind}>
              {kind}: a quick brown fox in a fast red car
            </Words>
          ))}
        </View>
      </View>
      <View>
        <SectionTitle>Colours</SectionTitle>
        <View style={styles.colours}>
          {COLOURS.map((role) => (
            <View key={role} style={styles.colour}>
              <View style={[styles.swatch, { backgroundColor: C[role] }]} />
              <Words kind="caption" numberOfLines={1}>
                {role}
              </Words>
            </View>
          ))}
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.m, paddingHorizontal: space.l },
  colours: { flexDirection: "row", flexWrap: "wrap", gap: space.m, paddingHorizontal: space.l },
  colour: { width: 76, gap: space.xs },
  swatch: { height: 44, borderRadius: 8, borderWidth: 1, borderColor: C.border },
});
