import { StateMessage } from "./StateMessage";

type Props = { title?: string; onRetry: () => void; detail?: string };

export function ErrorState({ title = "That didn't load", onRetry, detail }: Props) {
  return (
    <StateMessage
      kind="error"
      title={title}
      body="Something broke on our end, not yours. Try again in a moment."
      cta="Try Again"
      onCta={onRetry}
      detail={detail}
    />
  );
}
