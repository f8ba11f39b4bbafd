import { caller } from "@tests/services";
import { notificationTarget } from "@/notifications/push/targets.rules";
import { webPathToNative } from "@/shell/links/webPaths.rules";
import { clubChatId } from "../../world/ids";
import { memberId } from "../../world/people";
import { everyday } from "../../world/scenarios/everyday";
import type { World } from "../../world/world";
import { findMember } from "../users/people";
import { notify } from "./notify";
import { wantsPush } from "./preferences";
import { pushDevices } from "./push";

const SETTINGS = "/notifications/notifications/settings";

test("only the recipient can read a notification, and only staff have staff settings", async () => {
  const world = everyday();
  const call = caller(world);
  const alert = world.notifications.find(({ type }) => type === "staff_alert");
  const path = `/notifications/notifications/${encodeURIComponent(alert?.id ?? "")}`;

  expect(await call("imani", "GET", path)).toMatchObject({ notification: { type: "staff_alert" } });
  expect(await call("marit", "GET", path)).toMatchObject({ status: 404 });
  expect(await call("marit", "POST", `${path}/read`)).toMatchObject({ status: 404 });
  expect(await call("marit", "GET", SETTINGS)).toMatchObject({ staffAlerts: null });
  expect(await call("marit", "PUT", SETTINGS, { staffAlerts: { money: { push: true } } })).toMatchObject({
    status: 403,
  });
});

test("pushes follow the merged settings, and stop after signing out everywhere", async () => {
  const world = everyday();
  const call = caller(world);
  const pushed: string[] = [];
  const peer = { send: (push: string) => pushed.push(JSON.parse(push).request.content.title), close() {} };
  pushDevices(world)(new URL("ws://local/?token=phone"), peer);
  const tell = (type: string) => notify(world, memberId("marit"), { type, title: type });

  await call("marit", "POST", "/users/me/push-tokens", { token: "phone", platform: "ios" });
  await call("jonas", "DELETE", "/users/me/push-tokens", { token: "phone" });
  for (const push of [{ likes: false }, { system: false }]) await call("marit", "PUT", SETTINGS, { push });
  for (const type of ["like", "meet_nearby", "comment"]) tell(type);
  await call("marit", "POST", "/users/me/sessions/revoke-all");
  tell("follow");
  expect(pushed).toEqual(["comment"]);
});

test("a like notifies the post's author once, and a comment also the members whom it mentions", async () => {
  const world = everyday();
  const call = caller(world);
  const thread = world.threads.find(({ authorId }) => ![memberId("chidi"), memberId("wren")].includes(authorId));
  const on = { contentType: "forum", contentId: thread?.id };
  world.notifications = [];
  world.interactions = [];

  for (let n = 0; n < 3; n++) await call("chidi", "POST", "/interactions", { ...on, interactionType: "like" });
  await call("chidi", "POST", "/interactions", { ...on, interactionType: "comment", data: { content: "Ask @wren" } });
  expect(world.notifications.map((one) => [one.type, one.memberId])).toEqual([
    ["like", thread?.authorId],
    ["comment", thread?.authorId],
    ["mention", memberId("wren")],
  ]);
});

test.each([
  ["spot", (world: World) => world.spots[0]?.id, "/spot/[id]"],
  ["spotting", (world: World) => world.spottings[0]?.id, "/spotting/[id]"],
  ["meet_recap", (world: World) => world.meetRecaps.find((one) => one.visibility === "PUBLIC")?.id, "/recap/[id]"],
  ["shop_post", (world: World) => world.shopPosts[0]?.id, "/shop-post/[id]"],
])("the notification of a like on a %s links to it", async (contentType, idIn, pathname) => {
  const world = { ...everyday(), notifications: [], interactions: [] } as World;
  const contentId = idIn(world);
  await caller(world)("theo", "POST", "/interactions", { contentType, contentId, interactionType: "like" });
  const targets = world.notifications.map((one) => notificationTarget(one.type, one.actionUrl ?? "", webPathToNative));
  expect(targets).toMatchObject([{ href: { pathname, params: { id: contentId } } }]);
});

test("the switch for direct messages doesn't affect a club chat's pushes", async () => {
  const world = { ...everyday(), notifications: [] } as World;
  const call = caller(world);
  await call("marit", "PUT", SETTINGS, { push: { messages: false } });
  const general = clubChatId("night-shift", "General");
  await call("chidi", "POST", `/clubs/chat/groups/${general}/messages`, { content: "Noodles?", type: "text" });
  const marit = findMember(world, memberId("marit"));
  const told = world.notifications.find((one) => one.memberId === marit?.id);
  expect(marit && told && wantsPush(marit, told)).toBe(true);
});
