export { FeelersScreen as default } from "@/market/feelers/FeelersScreen";
