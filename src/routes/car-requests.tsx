export { CarRequestsScreen as default } from "@/garage/requests/CarRequestsScreen";
