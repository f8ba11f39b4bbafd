import { clubMenuItems, clubPrimaryAction } from "./actions.rules";
import { clubViewer } from "./viewer.rules";

const club = { id: "c", ownerId: "owner", adminIds: ["former", "owner"], scope: "local", inRange: true };

test.each([
  [undefined, { status: "active" }, "signIn", "share report"],
  ["me", null, "requestToJoin", "share report"],
  ["me", { status: "pending" }, "status", "share report"],
  ["me", { status: "pending_payment" }, "status", "share report leave"],
  ["me", { status: " Past_Due ", role: "moderator" }, "chat", "share report leave"],
  ["me", { status: "active", role: "moderator" }, "chat", "invite host share report leave"],
  ["former", { status: "active", role: "admin" }, "chat", "invite host share leave"],
  ["owner", { status: "active", role: "owner" }, "chat", "invite host share ownerLeave"],
])("%s with the membership %j gets the action %s and the menu: %s", (id, membership, kind, menu) => {
  const viewer = clubViewer(club, membership, null, id);
  expect(clubPrimaryAction(viewer.standing, viewer.invited, "open").kind).toBe(kind);
  expect(clubMenuItems({ ...viewer, isFollowing: false }).map(({ key }) => key)).toEqual(menu.split(" "));
});
