export { ClubFansScreen as default } from "@/clubs/fans/ClubFansScreen";
