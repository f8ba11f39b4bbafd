export { ClubApplicationScreen as default } from "@/clubs/review/ClubApplicationScreen";
