import { Share } from "react-native";
import { copy } from "./clipboard";

export type Shared = "shared" | "dismissed" | "copied" | "failed";

/** Opens the system's share sheet. Where there is none, the text is copied: the caller must say so. */
export async function share(message: string, title?: string): Promise<Shared> {
  try {
    const { action } = await Share.share({ message, title });
    return action === Share.dismissedAction ? "dismissed" : "shared";
  } catch (error) {
    if (error instanceof Error && error.name === "AbortError") return "dismissed";
    return (await copy(message)) ? "copied" : "failed";
  }
}
