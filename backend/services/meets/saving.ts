import { randomUUID } from "node:crypto";
import type { World } from "../../world/world";
import { type Actions, type MeetRequest, reply } from "./action";

/** A member's bookmarks of meets, the latest first. */
export const bookmarksOf = (world: World, memberId: string | undefined) =>
  world.interactions
    .filter((one) => one.contentType === "meet" && one.kind === "bookmark" && one.memberId === memberId)
    .sort((a, b) => b.createdAt - a.createdAt);

const setReminder =
  (on: boolean) =>
  ({ c, meet, memberId }: MeetRequest) => {
    meet.remindedIds = [...meet.remindedIds.filter((id) => id !== memberId), ...(on ? [memberId] : [])];
    return reply(c, { subscribed: on });
  };

export const savingActions: Actions<MeetRequest> = {
  bookmark: ({ c, world, meet, memberId, body }) => {
    const isBookmarked = body.isBookmarked === true;
    const saved = bookmarksOf(world, memberId).find(({ contentId }) => contentId === meet.id);
    if (saved && !isBookmarked) world.interactions.splice(world.interactions.indexOf(saved), 1);
    if (!saved && isBookmarked) {
      const bookmark = { kind: "bookmark", contentType: "meet", contentId: meet.id } as const;
      world.interactions.push({ id: randomUUID(), memberId, ...bookmark, createdAt: Date.now() });
    }
    return reply(c, { isBookmarked });
  },
  "subscribe-reminder": setReminder(true),
  "unsubscribe-reminder": setReminder(false),
};
