import { useAuth } from "@/identity/useAuth";
import { getMyVehicles } from "@/services/garage/vehicles";
import { useLoad } from "@/ui/load/useLoad";
import { bookableGarage } from "./booking.rules";

/** The cars that the member still owns; empty for a guest. */
export function useBookableGarage() {
  const { signedIn } = useAuth();
  return useLoad(async () => (signedIn ? bookableGarage(await getMyVehicles()) : []), [signedIn]);
}
