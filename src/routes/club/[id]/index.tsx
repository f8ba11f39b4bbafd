export { ClubFeedScreen as default } from "@/clubs/feed/ClubFeedScreen";
