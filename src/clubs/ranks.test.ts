import { memberActionsFor, roleChoicesFor, viewerRankOf } from "./ranks.rules";
import { canReviewClubRequests } from "./review/review.rules";

const club = { id: "c", ownerId: "owner", adminIds: ["former", "owner"], scope: "local", inRange: true };

test.each([
  ["owner", false, "member", "admin moderator member", "profile role transfer remove"],
  ["admin", false, "moderator", "moderator member", "profile role remove"],
  ["admin", false, "admin", "", "profile"],
  ["moderator", false, "member", "", "profile"],
  [null, true, "admin", "admin moderator member", "profile role transfer remove"],
  [null, true, "owner", "", "profile"],
] as const)("what rank %s (staff: %s) may do to rank %s", (viewerRank, isStaff, targetRank, roles, actions) => {
  const question = { viewerRank, isStaff, targetRank, currentRole: targetRank, self: false };
  expect([roleChoicesFor(question).join(" "), memberActionsFor(question).join(" ")]).toEqual([roles, actions]);
});

test("a past-due leader keeps their rank but may not review, and an approved but unpaid member has no rank", () => {
  const pastDue = { status: "past_due", role: "admin" };
  expect([viewerRankOf(club, pastDue, "me"), canReviewClubRequests(club, "me", false, pastDue)]).toEqual([
    "admin",
    false,
  ]);
  expect(viewerRankOf(club, { status: "pending_payment", role: "admin" }, "me")).toBeNull();
  expect(viewerRankOf(club, null, "former")).toBe("admin");
});
