export { ShopTakesScreen as default } from "@/shops/takes/ShopTakesScreen";
