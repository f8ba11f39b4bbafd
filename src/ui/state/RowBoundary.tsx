import { Component, type ReactNode } from "react";
import { reportCrash } from "@/services/crash/crashReports";

type Props = {
  /** What the row shows. A row that failed is tried again when this changes. */
  item: unknown;
  children: ReactNode;
};
type State = { item: unknown; failed: boolean };

/** Leaves out a row or card that throws while rendering, and reports it: one odd record must not cost the screen. */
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
