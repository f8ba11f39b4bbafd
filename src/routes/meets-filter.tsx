export { MeetsFilterScreen as default } from "@/meets/filter/MeetsFilterScreen";
