import { Component, type ErrorInfo, type ReactNode } from "react";
import { reportCrash } from "@/services/crash/crashReports";
import { Recovery } from "@/ui/state/Recovery";

type Props = { children: ReactNode };
type State = { error: unknown };

/** Surrounds the whole app, and catches errors that no route's boundary has caught. */
export class ErrorBoundary extends Component<Props, State> {
  state: State = { error: null };

  static getDerivedStateFromError(error: unknown): State {
    return { error: error ?? new Error("Something empty was thrown") };
  }

  componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    const screen = componentStack?.split("\n")[1]?.trim().slice(0, 120);
    reportCrash(error, { screen, fatal: true });
  }

  reset = () => this.setState({ error: null });

  render() {
    if (this.state.error === null) return this.props.children;
    return (
      <Recovery
        title="That screen broke"
        text="Not your fault — something on our side gave out. We've been told about it automatically, with enough detail to find it."
        onRetry={this.reset}
      />
    );
  }
}
