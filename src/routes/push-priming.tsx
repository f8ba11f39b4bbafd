export { PushPrimingScreen as default } from "@/notifications/push/PushPrimingScreen";
