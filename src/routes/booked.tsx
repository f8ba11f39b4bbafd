export { BookedScreen as default } from "@/shops/booking/BookedScreen";
