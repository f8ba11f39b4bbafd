export { StaffAlertScreen as default } from "@/notifications/staff/StaffAlertScreen";
