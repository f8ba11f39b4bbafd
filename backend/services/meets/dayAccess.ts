import type { Meet, World } from "../../world/world";
import { canManage, isGoing } from "./rights";

export type DayAccess = { pass: boolean; dayIds: string[]; audience: string | null; organizer: boolean };

/**
 * The days of an event that a member has access to: by their tickets if it sells any, otherwise all days once they are
 * going.
 */
export function dayAccessOf(world: World, meet: Meet, memberId: string | undefined): DayAccess {
  const held = world.tickets.filter(
    ({ meetId, holderId, refundedAt }) => meetId === meet.id && holderId === memberId && !refundedAt,
  );
  const tiers = meet.ticketing?.tiers.filter(({ id }) => held.some(({ tierId }) => tierId === id)) ?? [];
  const drives = tiers.some(({ audience }) => audience !== "spectator");
  return {
    pass: tiers.length ? tiers.some(({ dayId }) => !dayId) : isGoing(meet, memberId),
    dayIds: tiers.flatMap(({ dayId }) => dayId ?? []),
    audience: tiers.length ? (drives ? "driver" : "spectator") : null,
    organizer: !!memberId && canManage(meet, memberId),
  };
}

/** The days whose routes the viewer may open, for the meet's page. */
export function viewerDaysOf(world: World, meet: Meet, memberId: string | undefined) {
  const { organizer, pass, dayIds } = dayAccessOf(world, meet, memberId);
  return { host: organizer, all: pass, dayIds };
}

/** Whether the member has access to this day, or without `dayId` to any day. */
export const holdsDay = ({ organizer, pass, dayIds }: DayAccess, dayId?: string) =>
  organizer || pass || (dayId ? dayIds.includes(dayId) : dayIds.length > 0);
