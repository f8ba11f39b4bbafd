import { lobbyHeadcount } from "@/cruise/lobbies/headcount.rules";
import { useStore } from "@/lib/store";
import { useField, useLiveMap } from "./state";

/** The number of people in the lobby. It renders only when that changes, not when a driver moves. */
export function useHeadcount() {
  const { lobby, traffic, myId, isLiveMap } = useLiveMap();
  const members = useField(lobby, "members");
  return useStore(traffic, ({ drivers }) => lobbyHeadcount({ members, drivers, myId, isLiveMap }));
}
