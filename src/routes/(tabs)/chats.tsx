export { ChatsTab as default } from "@/chat/inbox/MessagesScreen";
