export { ChatThread as default } from "@/chat/screens/ChatThread";
