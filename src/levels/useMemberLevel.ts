import { getLevel } from "@/services/users/levels";
import { useLoad } from "@/ui/load/useLoad";

/** The level that a member shows; nothing while it isn't known, is hidden or didn't load. */
export function useMemberLevel(userId: string) {
  const { data } = useLoad(async () => (userId ? getLevel(userId) : null), [userId]);
  return data && !data.hidden ? data : null;
}
