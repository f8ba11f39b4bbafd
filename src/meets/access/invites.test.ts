import { invitedByLine, meetInviteState, parseMyInvite } from "./invites.rules";

test.each([
  [{ status: " Canceled ", currentlyPaused: true }, false, "cancelled"],
  [{ status: "published", currentlyPaused: "true" }, true, "paused"],
  [{ status: "pending" }, true, "unpublished"],
  [{ status: "published" }, true, "ended"],
  [{ status: "published" }, false, undefined],
])("invites to %j (ended: %p) are closed because of %p", (meet, over, reason) => {
  expect(meetInviteState(meet, over)).toEqual({ open: !reason, reason });
});

test("an invite keeps three different, named inviters, and its count is at least that high", () => {
  const inviters = [
    { userId: "x", name: "\u0007 " },
    ...["a", "a", "b", "c", "d"].map((userId) => ({ userId, name: `${userId}\nb`, handle: "@@h" })),
  ];
  const invite = parseMyInvite({ invited: true, inviters, inviterCount: 1 });
  expect(invite?.inviters.map(({ userId, handle }) => `${userId}${handle}`)).toEqual(["ah", "bh", "ch"]);
  expect(invitedByLine(invite)).toBe("a b and 2 others invited you");
  expect(parseMyInvite({ invited: true, inviters: [], accepted: true })).toMatchObject({
    invited: false,
    accepted: false,
  });
});
