export { ClubCheckinScreen as default } from "@/clubs/checkin/ClubCheckinScreen";
