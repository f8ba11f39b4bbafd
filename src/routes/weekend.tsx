export { WeekendScreen as default } from "@/meets/weekend/WeekendScreen";
