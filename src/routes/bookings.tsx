export { BookingsScreen as default } from "@/shops/bookings/BookingsScreen";
