export { ClubCarsScreen as default } from "@/clubs/cars/ClubCarsScreen";
