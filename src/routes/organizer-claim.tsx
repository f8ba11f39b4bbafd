export { OrganizerClaimScreen as default } from "@/meets/organizers/OrganizerClaimScreen";
