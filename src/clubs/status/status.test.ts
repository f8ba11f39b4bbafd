import { readMemberStatus } from "./status.rules";

test("an incomplete status is still read, and links to the member by user id", () => {
  const status = readMemberStatus({
    member: { userId: "u1", status: "pending_payment" },
    events: { attended: null, rsvpdCount: 1, capped: true, rsvpd: [{ eventId: "e", type: "Drive" }] },
  });
  expect(status.facts.map(({ value }) => value)).toEqual(["—", "—", "Member", "Pending payment"]);
  expect(status).toMatchObject({
    name: "Member",
    profile: "u1",
    attended: null,
    rsvpLine: "1 event (the club’s latest events)",
    rsvpd: [{ line: "Date to be announced · Drive" }],
  });
});
