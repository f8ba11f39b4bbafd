export { MeetsScreen as default } from "@/meets/tab/MeetsScreen";
