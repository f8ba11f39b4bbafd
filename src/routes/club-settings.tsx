export { ClubSettingsScreen as default } from "@/clubs/settings/ClubSettingsScreen";
