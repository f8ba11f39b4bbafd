import { type ReactNode, useEffect, useState } from "react";
import { RootToastLayer } from "./ToastLayer";
import { createToasts } from "./toasts";
import { ToastContext } from "./useToast";

export function ToastProvider({ children }: { children: ReactNode }) {
  const [toasts] = useState(createToasts);
  useEffect(() => toasts.stop, [toasts]);
  return (
    <ToastContext value={toasts}>
      {children}
      <RootToastLayer />
    </ToastContext>
  );
}
