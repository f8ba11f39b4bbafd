export { CartScreen as default } from "@/market/cart/CartScreen";
