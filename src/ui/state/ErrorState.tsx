import { StateMessage } from "./StateMessage";

export function ErrorState({ onRetry, detail }: { onRetry: () => void; detail?: string }) {
  return (
    <StateMessage
      kind="error"
      title="That didn't load"
      body="Something broke on our end, not yours. Try again in a moment."
      cta="Try Again"
      onCta={onRetry}
      detail={detail}
    />
  );
}
