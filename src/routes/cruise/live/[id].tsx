export { NotBuiltYet as default } from "@/shell/NotBuiltYet";
export { RouteErrorBoundary as ErrorBoundary } from "@/ui/state/RouteErrorBoundary";
