import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { ask } from "@/platform/dialog";
import { Field } from "@/ui/kit/Field";
import { GhostButton } from "@/ui/kit/GhostButton";
import { space } from "@/ui/kit/metrics";
import { PrimaryButton } from "@/ui/kit/PrimaryButton";
import { SectionTitle } from "@/ui/kit/SectionTitle";
import { Words } from "@/ui/kit/Words";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetCancel } from "@/ui/sheet/SheetCancel";
import { SheetTitle } from "@/ui/sheet/SheetTitle";
import { useToast } from "@/ui/toast/useToast";

const askToDelete = () =>
  ask("Delete this build?", "Its updates and photos go with it. This can't be undone.", [
    { title: "Delete", kind: "destructive" },
    { title: "Keep it", kind: "cancel" },
  ]);

export default function Windows() {
  const toast = useToast();
  const [open, setOpen] = useState<"form" | "long" | "inline">();
  const close = () => setOpen(undefined);
  return (
    <>
      <View>
        <SectionTitle>Sheets</SectionTitle>
        <View style={styles.column}>
          <GhostButton label="A form" onPress={() => setOpen("form")} />
          <GhostButton label="More than the window holds" onPress={() => setOpen("long")} />
          <GhostButton label="In its place" onPress={() => setOpen("inline")} />
        </View>
      </View>
      <View>
        <SectionTitle>Questions</SectionTitle>
        <View style={styles.column}>
          <GhostButton label="Ask to delete" onPress={askToDelete} />
          <GhostButton
            label="Ask with three answers"
            onPress={() =>
              ask("Leave without posting?", "You can keep what you wrote as a draft.", [
                "Save draft",
                { title: "Discard", kind: "destructive" },
                { title: "Keep writing", kind: "cancel" },
              ])
            }
          />
          <GhostButton label="Tell" onPress={() => ask("No location", "Turn location on to see what is near you.")} />
        </View>
      </View>
      <View>
        <SectionTitle>Toasts</SectionTitle>
        <View style={styles.column}>
          <GhostButton label="Done" onPress={() => toast("Saved to your garage")} />
          <GhostButton label="Failed" onPress={() => toast("Could not save — try again", "error")} />
          <GhostButton
            label="With a way back"
            onPress={() =>
              toast("Chat deleted", "success", { action: { label: "Undo", onPress: () => toast("It's back") } })
            }
          />
          <GhostButton
            label="Long, with a second try"
            onPress={() =>
              toast("No connection, so your photo didn't go up. Check your network and try again.", "error", {
                action: { label: "Retry", onPress: () => toast("Saved to your garage") },
              })
            }
          />
        </View>
      </View>

      <Sheet open={open === "form"} onClose={close}>
        <SheetTitle sub="Only you see it.">Name your drive</SheetTitle>
        <View style={styles.sheet}>
          <Field label="Name" placeholder="Sunrise run" />
          <PrimaryButton label="SAVE" onPress={() => toast("Saved")} />
          <GhostButton label="Delete" onPress={askToDelete} />
        </View>
        <SheetCancel onPress={close} />
      </Sheet>
      <Sheet open={open === "long"} onClose={close}>
        <ScrollView>
          {Array.from({ length: 40 }, (_, n) => `Row ${n + 1}`).map((row) => (
            <Words key={row} style={styles.line}>
              {row}
            </Words>
          ))}
        </ScrollView>
      </Sheet>
      <Sheet inline open={open === "inline"} onClose={close}>
        <Words>What lies beside this panel stays usable.</Words>
      </Sheet>
    </>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.m, paddingHorizontal: space.l },
  sheet: { gap: space.l },
  line: { paddingVertical: space.m },
});
