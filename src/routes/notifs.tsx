export { NotifsScreen as default } from "@/notifications/inbox/NotifsScreen";
