import { getLevel } from "@/services/users/levels";
import { useLoad } from "@/ui/load/useLoad";

/** The level that a member shows; null while it is loading, hidden or failed to load. */
export function useMemberLevel(userId: string) {
  const { data } = useLoad(async () => (userId ? getLevel(userId) : null), [userId]);
  return data && !data.hidden ? data : null;
}
