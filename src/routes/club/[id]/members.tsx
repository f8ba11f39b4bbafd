export { ClubMembersScreen as default } from "@/clubs/members/ClubMembersScreen";
