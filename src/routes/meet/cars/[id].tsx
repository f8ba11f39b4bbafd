export { MeetCarsScreen as default } from "@/meets/cars/MeetCarsScreen";
export { RouteErrorBoundary as ErrorBoundary } from "@/ui/state/RouteErrorBoundary";
