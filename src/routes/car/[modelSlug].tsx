export { CarScreen as default } from "@/garage/takes/page/CarScreen";
