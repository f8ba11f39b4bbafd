export { ClubAboutScreen as default } from "@/clubs/about/ClubAboutScreen";
