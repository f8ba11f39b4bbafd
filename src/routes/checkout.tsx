export { CheckoutScreen as default } from "@/market/checkout/CheckoutScreen";
export { RouteErrorBoundary as ErrorBoundary } from "@/ui/state/RouteErrorBoundary";
