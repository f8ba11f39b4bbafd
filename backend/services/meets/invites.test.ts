import { caller } from "@tests/services";
import { meetId } from "../../world/meets/plan";
import { memberId } from "../../world/people";
import { everyday } from "../../world/scenarios/everyday";

const PRIVATE = meetId("Garage Warming");
const at = (rest: string, id = PRIVATE) => `/events/${id}/${rest}`;

test.each([
  ["POST", "invites", { userIds: [memberId("priya")] }],
  ["GET", "invite-link", undefined],
  ["POST", "invite-link", {}],
  ["DELETE", "invite-link", undefined],
  ["GET", "join-requests", undefined],
  ["POST", `join-requests/${memberId("kwame")}`, { decision: "approve" }],
])("%s %s of a private meet answers its guests with 403 and others with 404", async (method, path, body) => {
  const call = caller(everyday(), "/meets");
  expect((await call("samira", method, at(path), body)).status).toBe(403);
  expect((await call("priya", method, at(path), body)).status).toBe(404);
  expect((await call("marit", method, at(path), body)).success).toBe(true);
});

test("a new invite link replaces the old one, and members who used the old one keep their access", async () => {
  const call = caller(everyday(), "/meets");
  const { token } = (await call("marit", "POST", at("invite-link"), {})).link;
  expect((await call("priya", "POST", at("invite-link/accept"), { token })).accepted).toBe(true);
  await call("marit", "POST", at("invite-link"), {});
  expect((await call("dario", "POST", at("invite-link/accept"), { token })).code).toBe("INVITE_LINK_INVALID");
  expect((await call("priya", "GET", `/${PRIVATE}`)).status).toBe(200);
});

test("a ban declines the request, and a later approval doesn't let the member in", async () => {
  const call = caller(everyday(), "/meets");
  await call("marit", "POST", at("bans"), { userId: memberId("kwame") });
  const decided = await call("marit", "POST", at(`join-requests/${memberId("kwame")}`), { decision: "approve" });
  expect(decided.status).toBe("denied");
  expect((await call("kwame", "GET", `/${PRIVATE}`)).status).toBe(404);
});

test("each invited member gets a result, and inviting them again sends no second notification", async () => {
  const world = everyday();
  const call = caller(world, "/meets");
  const userIds = [...["viktor", "andre", "marit"].map(memberId), "nobody"];
  const send = async () => {
    const { results } = await call("marit", "POST", at("invites", meetId("Quiet Lot")), { userIds });
    return results.map(({ code }: { code?: string }) => code);
  };
  expect(await send()).toEqual([undefined, "ALREADY_GOING", "SELF", "NOT_FOUND"]);
  const notices = world.notifications.length;
  expect((await send())[0]).toBe("ALREADY_INVITED");
  expect(world.notifications).toHaveLength(notices);
});

test("a ban withdraws an invite to a private meet", async () => {
  const call = caller(everyday(), "/meets");
  await call("marit", "POST", at("invites"), { userIds: [memberId("priya")] });
  expect((await call("priya", "GET", `/${PRIVATE}`)).status).toBe(200);
  await call("marit", "POST", at("bans"), { userId: memberId("priya") });
  expect((await call("priya", "GET", `/${PRIVATE}`)).status).toBe(404);
});
