// The creator of a route or the host of a lobby. The record is kept as it was sent and read field by field.
import { isRecord, type Raw, record, trimmed } from "@/lib/read";

export function routeCreatorOf(route: unknown) {
  const { creator } = record(route);
  return isRecord(creator) ? creator : null;
}

export function lobbyHostOf(lobby: unknown): Raw | null {
  const { host, hostId, hostUsername } = record(lobby);
  if (isRecord(host)) return host;
  const username = trimmed(hostUsername);
  return username ? { id: trimmed(hostId) || null, username, displayName: username } : null;
}

export function personName(person: unknown) {
  const { displayName, name, username } = record(person);
  return trimmed(displayName) || trimmed(name) || trimmed(username) || "Member";
}

export function personAvatar(person: unknown) {
  const { accountGone, avatar } = record(person);
  return accountGone ? null : trimmed(avatar) || null;
}

/** The response to an update can lack the route's creator, so the previous one is kept. */
export function keepCreator<Route extends object>(updated: Route, previous: unknown): Route {
  const creator = routeCreatorOf(previous);
  return routeCreatorOf(updated) || !creator ? updated : { ...updated, creator };
}

/** For rows that show the level on a separate line, so that the badges don't repeat it. */
export const badgesBesideLevelLine = <Person extends object>(person: Person) => ({ ...person, level: null });
