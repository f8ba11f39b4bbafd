type Member = { userId: string };
type Driver = Member & { stale?: boolean };
type MyId = string | null | undefined;

export const othersOnly = <T extends Member>(drivers: readonly T[], myId: MyId) =>
  drivers.filter(({ userId }) => userId && userId !== myId);

type Present = { members: readonly Member[]; drivers: readonly Driver[]; myId: MyId; isLiveMap: boolean };

export function lobbyHeadcount({ members, drivers, myId, isLiveMap }: Present) {
  const people = [...(isLiveMap ? [] : members), ...drivers.filter(({ stale }) => !stale)];
  return Math.max(1, new Set([myId, ...people.map(({ userId }) => userId)].filter(Boolean)).size);
}

/** The ids of drivers on the map who aren't in the member list yet. */
export function unlistedDrivers(members: readonly Member[], drivers: readonly Driver[], myId: MyId) {
  const listed = new Set(members.map(({ userId }) => userId));
  return othersOnly(drivers, myId).flatMap(({ userId, stale }) => (stale || listed.has(userId) ? [] : [userId]));
}
