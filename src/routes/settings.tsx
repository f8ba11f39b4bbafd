export { SettingsScreen as default } from "@/notifications/settings/SettingsScreen";
