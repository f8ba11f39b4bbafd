import { uniqueBy } from "@/lib/lists";
import { followNotice, type Notice, notificationId } from "../../services/notifications/notify";
import { reactionNotice, subjectOf } from "../../services/notifications/reactions";
import { staffNotice } from "../../services/notifications/staffAlerts";
import { memberId } from "../people";
import type { CoreWorld } from "../world";
import type { NotificationRecords } from "./records";

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const REACTIONS_SHOWN = 60;

type Told = Notice & { memberId: string; createdAt: number };

const newFollowers = ({ now, follows, members }: CoreWorld): Told[] =>
  follows
    .filter(({ createdAt }) => now - createdAt < 7 * DAY)
    .flatMap(({ followerId, followedId, createdAt }) => {
      const follower = members.find(({ id }) => id === followerId);
      return follower ? { ...followNotice(follower), memberId: followedId, createdAt } : [];
    });

const newestFirst = ({ interactions }: CoreWorld) =>
  interactions
    .filter((one) => (one.kind === "like" || one.kind === "comment") && one.memberId !== memberId("dale"))
    .sort((a, b) => b.createdAt - a.createdAt);

/** One like and one comment for each post, so that a popular post doesn't fill an inbox. */
const newestReactions = (world: CoreWorld): Told[] =>
  uniqueBy(newestFirst(world), ({ kind, contentId }) => kind + contentId)
    .slice(0, REACTIONS_SHOWN)
    .flatMap((one) => {
      const subject = subjectOf(world, one);
      const actor = world.members.find(({ id }) => id === one.memberId);
      if (!subject?.ownerId || !actor || actor.id === subject.ownerId) return [];
      return { ...reactionNotice(actor.name, one, subject), memberId: subject.ownerId, createdAt: one.createdAt };
    });

function maritsWeek({ now, meets }: CoreWorld): Told[] {
  const told = (hours: number, notice: Notice) => ({
    ...notice,
    memberId: memberId("marit"),
    createdAt: now - hours * HOUR,
  });
  const meet = meets.find(({ hostId }) => hostId !== memberId("marit"));
  return [
    told(27, {
      type: "meet_nearby",
      title: "New meet near you",
      message: meet?.title,
      actionUrl: `/public-meets/${meet?.id}`,
    }),
    told(52, {
      type: "ticket_purchase",
      title: "Your ticket is ready",
      message: "Rooftop Lights",
      actionUrl: "/tickets",
    }),
    told(75, {
      type: "meets_weekend",
      title: "This weekend near you",
      message: "The meets on Fri–Sun around Toronto",
      actionUrl: "/meets/this-weekend",
    }),
    told(120, {
      type: "security",
      title: "New sign-in",
      message: "Your account was opened on a new phone.",
      actionUrl: "/settings",
    }),
  ];
}

function staffAlerts({ now }: CoreWorld): Told[] {
  const report = staffNotice({
    category: "reports",
    title: "New report: Scam or fraud",
    message: "A member reported a profile.",
    adminUrl: "/admin/reports?status=open",
    details: { reason: "scam", contentType: "profile" },
    target: { type: "member", id: memberId("dario"), handle: "dario" },
  });
  const errors = staffNotice({
    category: "crashes",
    title: "Server errors above normal",
    message: "Uploads have been failing for five minutes.",
    adminUrl: "/admin/health",
    details: {
      kind: "lambda_alarm",
      metric: "Errors",
      threshold: 5,
      comparison: ">=",
      windowMinutes: 5,
      cause: "AccessDenied",
      topWindowMinutes: 15,
      top: [
        { name: "uploads-sign", count: 41 },
        { name: "builds-journal", count: 6 },
      ],
    },
  });
  const burst = {
    ...errors,
    metadata: { ...errors.metadata, summary: true, count: 7, sentFirst: 3, windowMinutes: 60 },
  };
  return [report, burst].map((notice, n) => ({
    ...notice,
    memberId: memberId("imani"),
    createdAt: now - (n + 1) * HOUR,
  }));
}

/** Notifications of the last day are unread. */
export const notificationsDemo = (world: CoreWorld): NotificationRecords => ({
  pushTokens: [],
  notifications: [newFollowers, newestReactions, maritsWeek, staffAlerts]
    .flatMap((make) => make(world))
    .map((told, n) => ({
      ...told,
      id: notificationId(told.createdAt, `demo-${n}`),
      isRead: world.now - told.createdAt > DAY,
    })),
});
