export { DevicesScreen as default } from "@/account/devices/DevicesScreen";
