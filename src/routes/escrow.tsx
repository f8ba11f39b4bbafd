export { EscrowScreen as default } from "@/market/orders/EscrowScreen";
