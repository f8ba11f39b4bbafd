import { unlistedDrivers } from "@/cruise/lobbies/headcount.rules";
import type { LobbyDetail, LobbyMember } from "@/cruise/lobbies/lobbies.rules";
import { storedLine } from "@/cruise/routes/routes.rules";
import { getLobby } from "@/services/cruise/lobbies";
import { fetchRoute } from "@/services/cruise/routes";
import type { LiveMap } from "../state";

const MEMBERS_RELOAD_MS = 15_000;

async function loadLobbyRoute(live: LiveMap, routeId: string) {
  const route = await fetchRoute(routeId).catch(() => null);
  if (route && live.lobby.get().lobby?.routeId === routeId) live.lobby.patch({ lobbyLine: storedLine(route) });
}

/**
 * Loads the line only when the route has changed or the last load failed, because a new array would restart the
 * trimming.
 */
function showRoute(live: LiveMap, before: string | null | undefined) {
  const { lobby, lobbyLine } = live.lobby.get();
  if (lobby?.routeId !== before) live.lobby.patch({ lobbyLine: null });
  else if (lobbyLine) return;
  if (lobby?.routeId) void loadLobbyRoute(live, lobby.routeId);
}

export function applyLobby(live: LiveMap, { lobby, members, membership }: LobbyDetail) {
  const before = live.lobby.get().lobby?.routeId;
  live.lobby.patch({
    lobby,
    members,
    myRole: membership?.role ?? null,
    // While a session runs, the session sets the status.
    ...(!live.presence.get().session && { myStatus: membership?.status ?? "cruising" }),
    myVehicleLabel: membership?.shareVehicle ? membership.vehicleLabel : null,
  });
  showRoute(live, before);
}

export function applyRoute(live: LiveMap, routeId: string, routeName: string | null) {
  const { lobby } = live.lobby.get();
  if (!lobby) return;
  live.lobby.patch({ lobby: { ...lobby, routeId, routeName } });
  showRoute(live, lobby.routeId);
}

export const reloadLobby = (live: LiveMap) =>
  getLobby(live.lobbyId).then(
    (detail) => applyLobby(live, detail),
    () => {},
  );

export const reloadMembers = async (live: LiveMap) =>
  live.lobby.patch({ members: (await getLobby(live.lobbyId)).members });

export const patchMyRow = (live: LiveMap, changes: Partial<LobbyMember>) =>
  live.lobby.patch({
    members: live.lobby.get().members.map((row) => (row.userId === live.myId ? { ...row, ...changes } : row)),
  });

/** Reloads the members when an unknown driver appears. Returns a function that stops it. */
export function watchUnlistedDrivers(live: LiveMap) {
  let handledKey = "";
  let reloadedAt = 0;
  return live.traffic.on(() => {
    const key = unlistedDrivers(live.lobby.get().members, live.traffic.get().drivers, live.myId).sort().join(",");
    if (!key) handledKey = "";
    if (live.isLiveMap || key === handledKey || Date.now() - reloadedAt < MEMBERS_RELOAD_MS) return;
    handledKey = key;
    reloadedAt = Date.now();
    reloadMembers(live).catch(() => {});
  });
}
