export { AdminScreen as default } from "@/notifications/moderation/AdminScreen";
