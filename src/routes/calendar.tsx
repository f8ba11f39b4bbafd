export { CalendarScreen as default } from "@/shops/bookings/CalendarScreen";
