import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { space } from "@/ui/kit/metrics";
import { SectionTitle } from "@/ui/kit/SectionTitle";
import { Words } from "@/ui/kit/Words";
import { MemberTypeBadge } from "@/ui/marks/MemberTypeBadge";
import { OfficialClubMark } from "@/ui/marks/OfficialClubMark";
import { StaffBadge } from "@/ui/marks/StaffBadge";
import { StaffMark } from "@/ui/marks/StaffMark";
import { SupporterBadge } from "@/ui/marks/SupporterBadge";
import { VerifiedTick } from "@/ui/marks/VerifiedTick";

export default function Marks() {
  return (
    <>
      <View>
        <SectionTitle>Beside a name</SectionTitle>
        <View style={styles.column}>
          <Name name="Marit Solberg">
            <MemberTypeBadge of={{ memberType: "driver" }} />
            <VerifiedTick />
            <SupporterBadge />
          </Name>
          <Name name="Chidi Okafor">
            <MemberTypeBadge of={{ memberType: "spotter" }} />
            <StaffBadge of={{ isVerifiedEmployee: true }} />
          </Name>
          <Name name="You, for want of a car">
            <MemberTypeBadge of={{ memberType: "spotter" }} self />
          </Name>
          <Name name="You, by choice">
            <MemberTypeBadge of={{ memberType: "spotter", memberTypePreference: "spotter" }} self />
          </Name>
          <Name name="Frost Detailing">
            <MemberTypeBadge of={{ memberType: "brand" }} />
          </Name>
          <Name name="Harbour Nights">
            <MemberTypeBadge of={{ profileKind: "organizer" }} />
          </Name>
          <Name name="Zentrova Club Porto">
            <OfficialClubMark club={{ official: true }} style={{ marginLeft: 0 }} />
          </Name>
        </View>
      </View>
      <View>
        <SectionTitle>Staff seal</SectionTitle>
        <View style={[styles.column, styles.name]}>
          {[12, 16, 22, 36, 72, 120].map((size) => (
            <StaffMark key={size} size={size} />
          ))}
        </View>
      </View>
    </>
  );
}

function Name({ name, children }: { name: string; children: ReactNode }) {
  return (
    <View style={styles.name}>
      <Words kind="label">{name}</Words>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.l, paddingHorizontal: space.l },
  name: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: 6 },
});
