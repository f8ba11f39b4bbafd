import { useAuth } from "@/identity/useAuth";
import { openSignIn } from "@/ui/navigation/openModal";

/** For what only members may do: the function sends a guest to the sign-in, and answers true when it did. */
export function useSignInFirst() {
  const { ready, signedIn } = useAuth();
  return () => {
    const isGuest = ready && !signedIn;
    if (isGuest) openSignIn();
    return isGuest;
  };
}
