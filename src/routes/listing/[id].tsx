export { ListingScreen as default } from "@/market/listing/ListingScreen";
export { RouteErrorBoundary as ErrorBoundary } from "@/ui/state/RouteErrorBoundary";
