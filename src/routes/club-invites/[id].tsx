export { ClubInvitesScreen as default } from "@/clubs/invites/ClubInvitesScreen";
