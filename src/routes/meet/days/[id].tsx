export { MeetDaysScreen as default } from "@/meets/days/MeetDaysScreen";
export { RouteErrorBoundary as ErrorBoundary } from "@/ui/state/RouteErrorBoundary";
