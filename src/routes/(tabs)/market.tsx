export { MarketScreen as default } from "@/market/tab/MarketScreen";
