export { DevicesScreen as default } from "@/notifications/devices/DevicesScreen";
