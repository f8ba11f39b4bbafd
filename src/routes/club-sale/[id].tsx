export { ClubSaleScreen as default } from "@/clubs/sales/ClubSaleScreen";
