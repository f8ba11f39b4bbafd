import { useMemberId } from "@/identity/useAuth";
import { fetchMyRoutes, searchRoutes } from "@/services/cruise/routes";
import { listMeets, listSavedMeets } from "@/services/meets/reads";
import { searchAll } from "@/services/search";
import { listSpots } from "@/services/spots/spots";
import { useLoad } from "@/ui/load/useLoad";
import { localISODate } from "@/ui/time/timeOfDay.rules";
import {
  meetOptionsFromList,
  meetOptionsFromSearch,
  mergeOptions,
  routeOptionsFrom,
  spotOptionsFrom,
  type TypeaheadOption,
} from "./options.rules";
import type { LinkSources } from "./StopLinks";

const NONE: TypeaheadOption[] = [];

const SEARCHES: Omit<LinkSources, "quickMeets" | "quickRoutes"> = {
  async searchMeets(q, signal) {
    const { groups } = await searchAll({ q, type: "meets", signal });
    return meetOptionsFromSearch(groups.meets?.items, localISODate());
  },
  searchRoutes: async (q, signal) => routeOptionsFrom(await searchRoutes(q, signal)),
  searchSpots: async (q) => spotOptionsFrom((await listSpots({ q, limit: 10 })).spots),
};

async function loadQuickMeets(memberId: string) {
  const [going, saved] = await Promise.all([
    listMeets({ upcoming: true, limit: 30, attendingUserId: memberId }).catch(() => null),
    listSavedMeets({ upcoming: true, limit: 20 }).catch(() => null),
  ]);
  return mergeOptions(meetOptionsFromList(going?.meets, localISODate()), meetOptionsFromList(saved, localISODate()));
}

/** The searches of the schedule editor and its quick options. Quick options that fail to load stay empty. */
export function useLinkSources(): LinkSources {
  const memberId = useMemberId() ?? "";
  const meets = useLoad(async () => (memberId ? loadQuickMeets(memberId) : NONE), [memberId]);
  const routes = useLoad(async () => (memberId ? routeOptionsFrom(await fetchMyRoutes(memberId)) : NONE), [memberId]);
  return { ...SEARCHES, quickMeets: meets.data ?? NONE, quickRoutes: routes.data ?? NONE };
}
