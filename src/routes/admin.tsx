export { AdminScreen as default } from "@/moderation/reports/AdminScreen";
