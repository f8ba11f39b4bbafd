import { locationGateOf, lockedDetail, revealAtInputs } from "./locationGate.rules";

test("a scheduled reveal is described, and its time is in the meet's time zone", () => {
  const details = [["rsvp", "invite"], ["ticket"]].map((unlockBy) => {
    const gate = locationGateOf({ locationGate: { reason: "scheduled", unlockBy } });
    return gate && lockedDetail(gate).split("Then: ")[1];
  });
  expect(details).toEqual([
    "RSVP or be invited by the host to see the exact spot.",
    "get a ticket to see the exact spot.",
  ]);
  expect(revealAtInputs("2025-07-02T04:00:00Z", "America/Toronto")).toEqual({ date: "2025-07-02", time: "00:00" });
  expect(revealAtInputs("never", "America/Toronto")).toEqual({ date: "", time: "" });
});
