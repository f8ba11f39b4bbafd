export { LiveMapScreen as default } from "@/cruise/liveMap/LiveMapScreen";
export { RouteErrorBoundary as ErrorBoundary } from "@/ui/state/RouteErrorBoundary";
