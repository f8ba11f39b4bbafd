export { SuggestShopScreen as default } from "@/shops/suggest/SuggestShopScreen";
