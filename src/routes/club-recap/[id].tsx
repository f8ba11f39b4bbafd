export { ClubRecapScreen as default } from "@/clubs/recap/ClubRecapScreen";
