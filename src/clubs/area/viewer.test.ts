import { clubViewer } from "./viewer.rules";

const club = { id: "c", ownerId: "owner", adminIds: ["former", "owner"], scope: "local", inRange: true };

test("an open invite takes precedence over a pending request, and still respects the club's reach", () => {
  const invite = { invitedBy: "x", inviter: null, createdAt: null, expiresAt: null };
  const far = { ...club, inRange: false };
  expect(clubViewer(far, { status: "pending" }, invite, "me")).toMatchObject({
    invited: true,
    reachBlock: { code: "OUT_OF_RANGE" },
  });
  const expired = { ...invite, expiresAt: "2020-01-01T00:00:00Z" };
  expect(clubViewer(far, { status: "pending" }, expired, "me")).toMatchObject({ invited: false, reachBlock: null });
});
