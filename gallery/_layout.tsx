import { type Href, router, Slot, usePathname } from "expo-router";
import { useEffect } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { answerKeys } from "@/platform/keys";
import { useDisplayFont } from "@/shell/useDisplayFont";
import { DialogHost } from "@/ui/dialog/DialogHost";
import { Chip } from "@/ui/kit/Chip";
import { space } from "@/ui/kit/metrics";
import { TrovaTab, trova } from "@/ui/kit/TrovaTab";
import { restartApp } from "@/ui/restartApp";
import { C, setThemePref, themeName } from "@/ui/theme";
import { ToastProvider } from "@/ui/toast/ToastProvider";

const PAGES: [path: string, title: string][] = [
  ["/", "Kit"],
  ["/forms", "Forms"],
  ["/type", "Type"],
  ["/marks", "Marks"],
  ["/states", "States"],
  ["/pictures", "Pictures"],
  ["/list", "List"],
  ["/windows", "Windows"],
  ["/map", "Map"],
];

/** Every element of the kit in its states, in the palette of your choice. */
export default function Gallery() {
  const ready = useDisplayFont();
  const here = usePathname();
  useEffect(answerKeys, []);
  if (!ready) return null;
  return (
    <ToastProvider>
      <View style={styles.page}>
        <View style={styles.themes}>
          {(["dark", "light", "legacy"] as const).map((name) => (
            <Chip
              key={name}
              label={name}
              active={name === themeName}
              onPress={() => {
                setThemePref(name);
                void restartApp();
              }}
            />
          ))}
        </View>
        <ScrollView horizontal showsHorizontalScrollIndicator={false} style={[styles.tabs, trova.strip]}>
          {PAGES.map(([path, title]) => (
            <TrovaTab key={title} label={title} on={here === path} onPress={() => router.replace(path as Href)} />
          ))}
        </ScrollView>
        <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
          <Slot />
        </ScrollView>
      </View>
      <DialogHost />
    </ToastProvider>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: C.page },
  themes: { flexDirection: "row", gap: space.s, padding: space.l, paddingBottom: space.s },
  tabs: { flexGrow: 0, flexShrink: 0, paddingHorizontal: space.s },
  content: { gap: space.xxl, paddingVertical: space.xl },
});
