import { Component, type ReactNode } from "react";
import { reportCrash } from "@/services/crash/crashReports";

type Props = {
  /** The row's data. A failed row is rendered again when this changes. */
  item: unknown;
  children: ReactNode;
};
type State = { item: unknown; failed: boolean };

/**
 * Leaves out a row or card that throws while rendering, and reports the error, so that one malformed record doesn't
 * break the screen.
 */
export class RowBoundary extends Component<Props, State> {
  override state = { item: this.props.item, failed: false };

  static getDerivedStateFromProps({ item }: Props, state: State) {
    return Object.is(item, state.item) ? null : { item, failed: false };
  }

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown) {
    void reportCrash(error, { fatal: false });
  }

  override render() {
    return this.state.failed ? null : this.props.children;
  }
}
