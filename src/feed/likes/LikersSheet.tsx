import { StyleSheet } from "react-native";
import { Display } from "@/ui/kit/Display";
import { space } from "@/ui/kit/metrics";
import { laterInSheet } from "@/ui/sheet/laterInSheet";
import { Sheet } from "@/ui/sheet/Sheet";
import type { LikersProps } from "./Likers";

const Likers = laterInSheet(async () => (await import("./Likers")).Likers);

type Props = LikersProps & { open: boolean; onClosed?: () => void };

export const LikersSheet = ({ open, onClosed, ...likers }: Props) => (
  <Sheet open={open} onClose={likers.onClose} onClosed={onClosed}>
    <Display size={23} role="heading" style={styles.title}>
      Likes
    </Display>
    <Likers {...likers} />
  </Sheet>
);

const styles = StyleSheet.create({ title: { marginBottom: space.s } });
