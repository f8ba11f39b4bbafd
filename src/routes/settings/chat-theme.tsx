export { ChatThemeScreen as default } from "@/chat/theme/ChatThemeScreen";
