import {
  buildCrashReport,
  cleanRoute,
  outboxAdd,
  outboxAfterSend,
  outboxParse,
  routeFromSegments,
} from "./report.rules";

const context = {
  localId: "a-1",
  platform: "android",
  osVersion: "36",
  appVersion: "1",
  buildNumber: "4 19",
  updateId: null,
  installId: "abc",
  route: "/",
  at: new Date(0).toISOString(),
};
const report = (thrown: unknown, more = {}) => buildCrashReport(thrown, {}, { ...context, ...more });

test.each([
  ["a text", "Gone", "Gone"],
  ["a plain object", { code: 7 }, '{"code":7}'],
  ["nothing", undefined, "undefined"],
  ["an empty text", "", "Unknown error"],
  ["an error without words", new Error(""), "Unknown error"],
  ["a long error", new Error("x".repeat(900)), "x".repeat(500)],
])("%s that was thrown becomes a message", (_, thrown, message) => {
  expect(report(thrown)).toMatchObject({ message, buildNumber: "", installId: "", fatal: false });
});

test.each([
  ["/post/1?token=secret#x", "/post/1"],
  ["/a b", ""],
  ["https://x", ""],
  ["", ""],
])("the route %j is kept as %j", (route, kept) => {
  expect(cleanRoute(route)).toBe(kept);
});

test("a route is written from its segments", () => {
  expect(routeFromSegments(["(tabs)", "", "meets"])).toBe("/(tabs)/meets");
  expect(routeFromSegments([])).toBe("/");
});

test("the outbox keeps the newest twenty reports, and each error once", () => {
  const error = (n: number) => ({ ...report(`Error ${n}`), stack: "", localId: `${n}` });
  const full = Array.from({ length: 21 }, (_, n) => error(n)).reduce(outboxAdd, []);
  expect(full.map(({ localId }) => localId)).toEqual(Array.from({ length: 20 }, (_, n) => `${n + 1}`));
  expect(outboxAdd(full, { ...error(5), localId: "again" })).toBe(full);
});

test("a report leaves the outbox once sent, after five failures or after a week", () => {
  const stored = ["sent", "failing", "fourth", "old"].map((localId) => ({ ...report("x"), localId }));
  const now = Date.parse(context.at) + 1000;
  const outbox = stored.map((one) => (one.localId === "fourth" ? { ...one, attempts: 4 } : one));
  const old = { ...report("x"), localId: "old", at: new Date(now - 8 * 86_400_000).toISOString() };
  const results = new Map([
    ["sent", "sent"],
    ["failing", "failed"],
    ["fourth", "failed"],
  ] as const);
  const left = outboxAfterSend([...outbox.slice(0, 3), old], results, now);
  expect(left.map(({ localId, attempts }) => [localId, attempts])).toEqual([["failing", 1]]);
});

test.each(["", "{}", "[1, null, {}]", '[{"localId": 1}]'])("an outbox file with %j counts as empty", (stored) => {
  expect(outboxParse(stored)).toEqual([]);
});
