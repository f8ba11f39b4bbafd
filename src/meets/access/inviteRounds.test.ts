import { afterInviteRound, inviteOutcome, inviteSummary, namesLine } from "./inviteRounds.rules";

test("after sending invites, only people without a final result stay selected, and each kind of refusal has its line", () => {
  const keys = ["A", "B", "C", "D", "E", "F"];
  const picked = { keys, byKey: Object.fromEntries(keys.map((key) => [key, { key, userId: key, name: key }])) };
  const outcome = inviteOutcome(picked, [
    { userId: "F", code: "SEND_FAILED" },
    { userId: "A", ok: true, code: "ALREADY_INVITED" },
    { userId: "B", code: "NOT_FOUND" },
    { userId: "C", code: "ALREADY_GOING" },
    { userId: "D", ok: "true" },
  ]);
  expect(afterInviteRound(picked, outcome).keys).toEqual(["E", "F"]);
  expect(inviteSummary([{ name: "A" }], outcome).map(({ text, tone }) => `${tone}: ${text}`)).toEqual([
    "ok: Invited A.",
    "muted: C is already going",
    "muted: B can't be found",
    "fail: Couldn't invite E and F — tap Retry",
    "fail: Couldn't invite D",
  ]);
  expect([namesLine(["A", "B", "C"]), namesLine(["A", "", "B", "C", "D", "E"])]).toEqual([
    "A, B and C",
    "A, B and 3 others",
  ]);
});
