export { ClubSaleFormScreen as default } from "@/clubs/sales/ClubSaleFormScreen";
