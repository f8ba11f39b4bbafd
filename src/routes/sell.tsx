export { SellScreen as default } from "@/market/sell/SellScreen";
