import { getMyBookings } from "@/services/shops/jobs";
import { useLoad } from "@/ui/load/useLoad";
import { useMembersOnly } from "@/ui/navigation/useMembersOnly";

/** All of the member's jobs. Guests are sent to the sign-in. */
export function useMyBookings() {
  const signedIn = useMembersOnly();
  return useLoad(async () => (signedIn ? getMyBookings() : []), [signedIn]);
}
