export { NewClubScreen as default } from "@/clubs/founding/NewClubScreen";
