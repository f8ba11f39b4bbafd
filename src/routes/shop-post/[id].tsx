export { ShopPostScreen as default } from "@/shops/posts/ShopPostScreen";
