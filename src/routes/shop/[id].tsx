export { ShopDetail as default } from "@/shops/page/ShopDetail";
