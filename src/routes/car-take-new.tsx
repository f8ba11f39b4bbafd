export { CarTakeNewScreen as default } from "@/garage/takes/composer/CarTakeNewScreen";
