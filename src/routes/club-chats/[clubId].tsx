export { ClubChatsScreen as default } from "@/chat/clubs/ClubChatsScreen";
