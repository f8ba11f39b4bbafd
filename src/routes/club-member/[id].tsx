export { ClubMemberStatusScreen as default } from "@/clubs/status/ClubMemberStatusScreen";
