/*
 * Builds the moderators' demo queue from members, threads and club posts that the world already
 * holds. The reports function fills in the shared fields through filed and attaches decisions
 * through decided, while staffDemo wraps the result with empty lists for the other staff records.
 * Ages are hours before the world's now.
 */
import { idOf } from "../ids";
import { memberId } from "../people";
import type { CoreWorld } from "../world";
import type { Report, StaffRecords } from "./records";

const HOUR = 3_600_000;

type Filed = Pick<Report, "reason" | "contentType" | "details" | "snippet" | "contextUrl" | "snapshot" | "resolution">;

/** Oldest first: two are decided, three are open. */
function reports({ now, members, threads, clubPosts }: CoreWorld): Report[] {
  // The age doubles as the id's text, so no two reports may share an hour count. The owner's name
  // stays undefined when no member has that id.
  const filed = (hours: number, by: string, contentId: string, ownerId: string, report: Filed): Report => ({
    id: idOf(`report ${hours}`),
    reporterId: memberId(by),
    contentId,
    contentOwnerId: ownerId,
    contentOwnerName: members.find(({ id }) => id === ownerId)?.name,
    createdAt: now - hours * HOUR,
    ...report,
  });
  // Here too hours count back from now, so the number must be smaller than the report's own: filed
  // at 200 and decided at 196 means an answer after four hours.
  const decided = (action: string, hours: number) => ({
    action,
    by: memberId("imani"),
    resolvedAt: now - hours * HOUR,
  });
  const dale = memberId("dale");
  const dario = memberId("dario");
  const jonas = memberId("jonas");
  // A reported profile is its own content, so the member's id is passed as both content and owner.
  // The thread and the club post are each the last of their list, and an empty list simply adds no
  // report. Posts by imani, who decides the reports, are filtered out before the last one is
  // taken; the other way round, her post in last place would leave none.
  return [
    filed(200, "samira", dale, dale, {
      reason: "harassment",
      contentType: "profile",
      details: "He keeps messaging our members after being asked to stop.",
      resolution: decided("user_banned", 196),
    }),
    filed(90, "chidi", jonas, jonas, {
      reason: "impersonation",
      contentType: "profile",
      resolution: decided("dismiss", 80),
    }),
    ...threads.slice(-1).map(({ id, authorId, title }) =>
      filed(20, "kenji", id, authorId, {
        reason: "other",
        contentType: "forum_post",
        snippet: title,
        details: "This was asked last week already.",
        contextUrl: `/community/forums/posts/${id}`,
      }),
    ),
    ...clubPosts
      .filter(({ authorId }) => authorId !== memberId("imani"))
      .slice(-1)
      .map(({ id, authorId, words }) =>
        filed(6, "jonas", id, authorId, {
          reason: "spam",
          contentType: "club_post",
          snippet: words,
          contextUrl: `/post/${id}`,
        }),
      ),
    filed(1, "chidi", dario, dario, {
      reason: "scam",
      contentType: "profile",
      details: "Asked me to send a deposit outside the app.",
      contextUrl: "/member/dario",
    }),
  ];
}

export const staffDemo = (world: CoreWorld): StaffRecords => ({
  supportTickets: [],
  reports: reports(world),
  crashes: [],
  usage: [],
});
