export { ClubsScreen as default } from "@/clubs/directory/ClubsScreen";
