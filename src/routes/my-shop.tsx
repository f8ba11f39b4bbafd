export { MyShop as default } from "@/shops/console/MyShop";
