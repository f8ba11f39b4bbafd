export { ClubChat as default } from "@/chat/screens/ClubChat";
