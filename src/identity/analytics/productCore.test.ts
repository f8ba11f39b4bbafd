import type { ProductClient } from "./productClient";
import { createAnalyticsCore } from "./productCore";

function begin(distinctId = "anonymous") {
  const calls: string[] = [];
  const called = (name: string) => (first?: unknown) => {
    calls.push(typeof first === "string" ? `${name} ${first}` : name);
  };
  const client: ProductClient = {
    ready: async () => calls.push("ready"),
    register: called("register"),
    capture: called("capture"),
    screen: called("screen"),
    identify: called("identify"),
    reset: called("reset"),
    optIn: called("optIn"),
    optOut: called("optOut"),
    flush: called("flush"),
    distinctId: () => distinctId,
    anonymousId: () => "anonymous",
  };
  const create = jest.fn(() => client);
  const log = jest.fn();
  const core = createAnalyticsCore({ enabled: true, create, superProperties: () => ({}), log });
  /** The client's calls since the last check. */
  const heard = async () => {
    await core.idle();
    return calls.splice(0);
  };
  return { core, client, create, heard, log };
}

test("a member's newest events wait for their consent, and are dropped if they decline", async () => {
  const { core, heard } = begin();
  core.track("before", {});
  core.setUser("marit", "change");
  expect(await heard()).toEqual(["ready", "register", "capture before"]);

  for (let count = 0; count < 150; count += 1) core.track(`event ${count}`, {});
  core.setUser("marit", "change");
  expect(core.awaitingConsent()).toBe("marit");
  core.setConsent("chidi", true, {});
  expect(await heard()).toEqual([]);
  core.setConsent("marit", true, {});
  const released = await heard();
  expect(released.slice(0, 3)).toEqual(["optIn", "identify marit", "capture event 50"]);
  expect(released).toHaveLength(102);

  core.setUser("chidi", "change");
  core.track("held", {});
  core.setConsent("chidi", false, {});
  core.track("declined", {});
  expect(await heard()).toEqual(["reset", "optOut"]);
});

test.each([
  ["someone else", ["reset"]],
  ["marit", []],
  ["anonymous", []],
])("a client that was last used by %s, when marit returns", async (known, expected) => {
  const { core, heard } = begin(known);
  core.setUser("marit", "restore");
  expect(await heard()).toEqual(["ready", "register", ...expected]);
});

test("each key and each screen is tracked once", async () => {
  const { core, heard } = begin();
  core.trackOnce("7", "bought", {});
  core.trackOnce("7", "bought", {});
  core.trackOnce("7", "sold", {});
  core.screen(["meet", "[id]"], "/meet/1");
  core.screen(["meet", "[id]"], "/meet/1");
  core.screen(["meet", "[id]"], "/meet/2");
  expect((await heard()).slice(2)).toEqual([
    "capture bought",
    "capture sold",
    "screen /meet/[id]",
    "screen /meet/[id]",
  ]);
});

test("a failing call doesn't stop later ones, a failing client disables analytics", async () => {
  const { core, client, create, heard, log } = begin();
  client.register = () => {
    throw new Error("full");
  };
  core.track("one", {});
  expect(await heard()).toEqual(["ready", "capture one"]);
  expect(log).toHaveBeenCalledWith("[analytics] register failed", expect.anything());

  const broken = createAnalyticsCore({
    enabled: true,
    create: create.mockImplementation(() => {
      throw new Error("missing");
    }),
    superProperties: () => ({}),
  });
  broken.track("one", {});
  broken.track("two", {});
  expect(create).toHaveBeenCalledTimes(2);
  expect(broken.enabled).toBe(false);
});
