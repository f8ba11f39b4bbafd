import { followNotice } from "../../services/notifications/notify";
import type { CoreWorld } from "../world";
import type { NotificationRecords } from "./records";

const DAY = 24 * 3_600_000;

/** The week's new followers; those of the last day are unread. */
const newFollowers = ({ now, follows, members }: CoreWorld) =>
  follows
    .filter(({ createdAt }) => now - createdAt < 7 * DAY)
    .flatMap(({ id, followerId, followedId, createdAt }) => {
      const follower = members.find((member) => member.id === followerId);
      if (!follower) return [];
      return { ...followNotice(follower), id, memberId: followedId, isRead: now - createdAt > DAY, createdAt };
    });

export const notificationsDemo = (world: CoreWorld): NotificationRecords => ({
  notifications: newFollowers(world),
});
