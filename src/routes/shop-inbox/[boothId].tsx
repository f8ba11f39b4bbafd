export { ShopInboxScreen as default } from "@/shops/inbox/ShopInboxScreen";
