import { Component, createElement } from "react";
import type { ModalProps } from "react-native";

/** A window that fades out in no time. */
export class Modal extends Component<ModalProps> {
  override componentDidUpdate(before: ModalProps) {
    if (before.visible !== false && this.props.visible === false) this.props.onDismiss?.();
  }

  override render() {
    return this.props.visible === false ? null : createElement("Modal", this.props);
  }
}
