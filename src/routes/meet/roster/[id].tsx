export { RosterScreen as default } from "@/meets/roster/RosterScreen";
