export { AttendedMeetsScreen as default } from "@/meets/attended/AttendedMeetsScreen";
