export { StaffAlertScreen as default } from "@/moderation/alerts/StaffAlertScreen";
