export { ClubLayout as default } from "@/clubs/area/ClubLayout";
