export { OrdersScreen as default } from "@/market/orders/OrdersScreen";
