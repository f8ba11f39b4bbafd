import { leaveConfirmCopy } from "./area/actions.rules";
import { clubDuesLabel, duesPaidThroughLine } from "./dues.rules";
import { clubJoinMode } from "./joining/joinMode.rules";

test("a club with dues isn't open to join, and its monthly fee takes precedence", () => {
  const paid = { joinMode: "open", official: true, monthlyFee: "12.5", oneTimeFee: 25 };
  expect([paid, { official: true, joinMode: "OPEN" }, { monthlyFee: "abc" }].map(clubJoinMode)).toEqual([
    "approval",
    "open",
    "approval",
  ]);
  expect([paid, { oneTimeFee: 25 }, { monthlyFee: -1 }].map(clubDuesLabel)).toEqual(["$12.50/mo", "$25 entry", null]);
  const membership = { currentPeriodEnd: "2026-03-01T00:30:00Z" };
  expect(duesPaidThroughLine(paid, "member", membership)).toBe("Your dues are paid through Mar 1, 2026.");
  expect(duesPaidThroughLine(paid, "pastDue", membership)).toBeNull();
  expect(leaveConfirmCopy(paid, "duesPending").confirm).toBe("Cancel joining");
});
