export { CheckInScreen as default } from "@/meets/gate/CheckInScreen";
