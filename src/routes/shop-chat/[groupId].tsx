export { ShopChatScreen as default } from "@/shops/chat/ShopChatScreen";
