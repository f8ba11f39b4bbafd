export { CarSpottingScreen as default } from "@/spots/spotting/CarSpottingScreen";
