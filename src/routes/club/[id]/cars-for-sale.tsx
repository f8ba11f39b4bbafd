export { ClubCarsForSaleScreen as default } from "@/clubs/sales/ClubListingsTab";
