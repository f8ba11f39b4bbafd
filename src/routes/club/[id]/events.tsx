export { ClubEventsScreen as default } from "@/clubs/events/ClubEventsScreen";
