export { ClubApplicationsScreen as default } from "@/clubs/review/ClubApplicationsScreen";
