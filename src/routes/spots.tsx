export { SpotsScreen as default } from "@/spots/list/SpotsScreen";
