export { ClubPartsScreen as default } from "@/clubs/sales/ClubListingsTab";
