import { useAuth } from "@/identity/useAuth";
import { openSignIn } from "@/ui/navigation/openModal";

/** For members-only actions: the returned function sends a guest to the sign-in, and returns whether it did. */
export function useSignInFirst() {
  const { ready, signedIn } = useAuth();
  return () => {
    const isGuest = ready && !signedIn;
    if (isGuest) openSignIn();
    return isGuest;
  };
}
