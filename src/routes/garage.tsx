export { GarageScreen as default } from "@/garage/myGarage/GarageScreen";
