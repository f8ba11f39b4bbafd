export { MyMarketScreen as default } from "@/market/console/MyMarketScreen";
