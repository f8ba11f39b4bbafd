import { isRecord, record, records, text } from "@/lib/read";
import { encoded } from "@/lib/url";

// The drive sessions of a meet can use routes that aren't public. A grant opens such a route for a viewer with access
// to that day.

export const ROUTE_GRANT_RE = /^[\w-]{6,128}\.[0-9a-z]{1,10}\.[\w-]{32}$/;

/** The days of a meet that the viewer has access to. */
export type ViewerDays = { host: boolean; all: boolean; dayIds: string[] };

type Session = { routeId?: unknown; routeLocked?: unknown; routeGrant?: unknown } | null | undefined;

export function viewerDaysOf(answer: unknown): ViewerDays | null {
  const { viewerDays } = record(answer);
  if (!isRecord(viewerDays)) return null;
  const { host, all, dayIds } = viewerDays;
  return {
    host: host === true,
    all: all === true,
    dayIds: Array.isArray(dayIds) ? dayIds.filter((id) => typeof id === "string") : [],
  };
}

export const dayUnlocked = (viewerDays: ViewerDays | null | undefined, dayId: string) =>
  !!viewerDays && (viewerDays.host || viewerDays.all || viewerDays.dayIds.includes(dayId));

export const isDriveSession = (session: Session) => !!session?.routeId || session?.routeLocked === true;

const showsRoute = (session: Session) => !!session?.routeId && session.routeLocked !== true;

type RouteAccess = { session: Session; dayId: string; viewerDays?: ViewerDays | null; heldDay: boolean };

/** `heldDay` is the caller's own result, used only when the service sent no viewer days. */
export const routeUnlocked = ({ session, dayId, viewerDays, heldDay }: RouteAccess) =>
  showsRoute(session) && (viewerDays ? dayUnlocked(viewerDays, dayId) : heldDay);

export const routeLockWords = (paid: boolean) => (paid ? "Get a ticket to see the route" : "RSVP to see the route");

const validGrant = (grant: unknown) => (ROUTE_GRANT_RE.test(text(grant)) ? text(grant) : null);

export const routeGrantOf = (session: Session) => (showsRoute(session) ? validGrant(session?.routeGrant) : null);

/** The first valid grant for each route, by route id. */
export function routeGrantsByRoute(sessions: unknown) {
  const grants = new Map<string, string>();
  for (const session of records(sessions)) {
    const routeId = text(session.routeId);
    const grant = routeGrantOf(session);
    if (grant && !grants.has(routeId)) grants.set(routeId, grant);
  }
  return grants;
}

export const routeGrantQuery = (grant: unknown) => (validGrant(grant) ? `?grant=${encoded(text(grant))}` : "");
