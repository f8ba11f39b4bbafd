import { getMyBookings } from "@/services/shops/jobs";
import { useLoad } from "@/ui/load/useLoad";
import { usePull } from "@/ui/load/usePull";
import { useMembersOnly } from "@/ui/navigation/useMembersOnly";

/** All of the member's jobs, loaded again on return, since they may have booked or cancelled. Guests are sent to the sign-in. */
export function useMyBookings() {
  const signedIn = useMembersOnly();
  const load = useLoad(async () => (signedIn ? getMyBookings() : []), [signedIn]);
  return { ...load, ...usePull(load) };
}
