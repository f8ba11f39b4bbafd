export { CarsScreen as default } from "@/garage/takes/list/CarsScreen";
