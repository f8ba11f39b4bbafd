import { caller } from "@tests/services";
import { memberId } from "../../world/people";
import { everyday } from "../../world/scenarios/everyday";

const DAY = 24 * 3_600_000;

const open = (world = everyday()) => caller(world, "/users");

test("only someone who knows the password gets the account's address, and nobody learns which usernames exist", async () => {
  const ask = open();
  const login = (identifier: string, password: string) =>
    ask(null, "POST", "/auth/username-login", { identifier, password });
  expect(await login("Marit", "demo")).toMatchObject({ status: 200, email: "marit@example.org" });
  expect(await login("marit", "wrong")).toEqual(await login("nobody", "demo"));
  expect((await login("marit", "")).status).toBe(401);
});

const sync = {
  action: "syncFromCognito",
  username: "marit",
  displayName: "New",
  email: "evil@example.org",
  emailVerified: true,
};

test("a new account gets a profile with a free username, and a second sync changes nothing", async () => {
  const world = everyday();
  const wren = world.members.find(({ username }) => username === "wren");
  world.members = world.members.filter((member) => member !== wren);
  const ask = open(world);
  expect((await ask("wren", "GET", "/me")).status).toBe(404);
  const { data } = await ask("wren", "POST", "/", sync);
  expect(data).toMatchObject({ id: wren?.id, displayName: "New", email: "wren@example.org" });
  expect(data.username).toMatch(/^marit\w+$/);
  const again = await ask("wren", "POST", "/", { ...sync, username: "other.name", displayName: "Other" });
  expect(again.data).toMatchObject({ username: data.username, displayName: "New" });
});

test("a suspended member can read that they are suspended, and do nothing else", async () => {
  const ask = open();
  expect((await ask("dale", "GET", "/me")).data).toMatchObject({ accountStatus: "disabled" });
  expect(await ask("dale", "PUT", "/me", { bio: "Hi" })).toMatchObject({ status: 403, code: "ACCOUNT_SUSPENDED" });
  expect((await ask(null, "GET", "/username/dale")).status).toBe(404);
});

test("others see only the name and picture of a private profile", async () => {
  const ask = open();
  await ask("marit", "POST", "/toggle-privacy", { isPrivate: true });
  const { user } = (await ask("chidi", "GET", "/username/marit")).data;
  expect(user).toMatchObject({ displayName: "Marit Lindqvist", isPublic: false });
  expect(user.bio).toBeUndefined();
  expect((await ask("marit", "GET", "/username/marit")).data.user.bio).toMatch(/^Twelve/);
});

test("a bio keeps only links that name a member or shop", async () => {
  const ask = open();
  const link = { token: "samira", kind: "user", id: memberId("samira") };
  const sent = [null, "samira", { ...link, kind: "club" }, { ...link, id: { $ne: "" } }, link];
  const { data } = await ask("marit", "PUT", "/me", { bioMentionHints: sent });
  expect(data.bioMentions).toEqual([expect.objectContaining(link)]);
  expect((await ask("marit", "PUT", "/me", { bioMentionHints: "none" })).data.bioMentions).toEqual([]);
});

test("a member who returns after a long time is welcomed back, unless they postpone it", async () => {
  const world = everyday();
  const marit = world.members.find(({ username }) => username === "marit");
  const ask = open(world);
  expect((await ask("marit", "GET", "/me/welcome")).data).toMatchObject({ due: false, fullOnboarding: false });

  if (marit) marit.seenAt = Date.now() - 40 * DAY;
  expect(await ask("marit", "POST", "/me/heartbeat")).toMatchObject({ recorded: true });
  expect((await ask("marit", "GET", "/me/welcome")).data).toMatchObject({ due: true, reasons: ["returning"] });
  await ask("marit", "POST", "/me/welcome", { action: "snooze" });
  expect((await ask("marit", "GET", "/me/welcome")).data.due).toBe(false);
  expect((await ask("wren", "GET", "/me/welcome")).data).toMatchObject({ due: false, fullOnboarding: true });
});

test("when one of several perk changes is refused, none is applied", async () => {
  const ask = open();
  expect((await ask("marit", "PUT", "/supporter/me", { levelLock: 1, title: "Admin" })).status).toBe(400);
  expect((await ask("marit", "GET", "/supporter/me")).data.levelLock).toBeNull();
});
