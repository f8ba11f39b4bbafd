import { useIsFocused } from "expo-router";
import { Page } from "@/ui/Page";
import { NotificationsList } from "./NotificationsList";

export function NotifsScreen() {
  return (
    <Page title="Notifications">
      <NotificationsList active={useIsFocused()} />
    </Page>
  );
}
