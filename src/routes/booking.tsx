export { BookingScreen as default } from "@/shops/booking/BookingScreen";
export { RouteErrorBoundary as ErrorBoundary } from "@/ui/state/RouteErrorBoundary";
