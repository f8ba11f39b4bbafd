import { caller } from "@tests/services";
import { memberId } from "../../world/people";
import { everyday } from "../../world/scenarios/everyday";
import { notify } from "./notify";
import { pushDevices } from "./push";

const SETTINGS = "/notifications/notifications/settings";

test("a notification is only its recipient's, and staff settings only the staff's", async () => {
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

test("pushes obey the merged settings, and end with a sign-out everywhere", async () => {
  const world = everyday();
  const call = caller(world);
  const pushed: string[] = [];
  const peer = { send: (push: string) => pushed.push(JSON.parse(push).request.content.title), close() {} };
  pushDevices(world)(new URL("ws://local/?token=phone"), peer);
  const tell = (type: string) => notify(world, memberId("marit"), { type, title: type });

  await call("marit", "POST", "/users/me/push-tokens", { token: "phone" });
  await call("jonas", "DELETE", "/users/me/push-tokens", { token: "phone" });
  for (const push of [{ likes: false }, { system: false }]) await call("marit", "PUT", SETTINGS, { push });
  for (const type of ["like", "meet_nearby", "comment"]) tell(type);
  await call("marit", "POST", "/users/me/sessions/revoke-all");
  tell("follow");
  expect(pushed).toEqual(["comment"]);
});

test("a like tells its author once, and a comment also whom it mentions", async () => {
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
