export { MeetDetail as default } from "@/meets/page/MeetDetail";
export { RouteErrorBoundary as ErrorBoundary } from "@/ui/state/RouteErrorBoundary";
