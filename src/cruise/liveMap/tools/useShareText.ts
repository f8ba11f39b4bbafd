import { share } from "@/platform/share";
import { useToast } from "@/ui/toast/useToast";

/** Opens the share sheet. Where there is none, it says that the text was copied instead. */
export function useShareText() {
  const toast = useToast();
  return async (message: string) => {
    if ((await share(message)) === "copied") toast("Link copied");
  };
}
