export { RideScreen as default } from "@/cruise/ride/RideScreen";
