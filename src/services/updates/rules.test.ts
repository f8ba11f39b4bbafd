import {
  androidUpdateVerdict,
  DISK_MARGIN_BYTES,
  formatBytes,
  hasRoomFor,
  parseAndroidRelease,
  progressPercent,
  shouldCheck,
  shouldPrompt,
  verifyDecision,
} from "./androidRelease.rules";
import { classifyUpdateError, failureCopy, UpdateError } from "./updateFailure.rules";
import { mustUpdate, nextRule, parseVersionRule, updateUrl } from "./updateFloor.rules";

const DIGEST = "AB".repeat(32);
const RELEASE = { versionCode: 420, versionName: "2026.12 (beta-1)" };

test.each([
  [{ available: false }, null],
  [{ available: "false" }, {}],
  [{ platform: "ios" }, null],
  [{ platform: null }, null],
  [{ versionCode: " 420 " }, { versionCode: 420 }],
  [{ versionCode: null, buildNumber: 421 }, { versionCode: 421 }],
  [{ versionCode: "new", buildNumber: 421 }, null],
  [{ versionCode: 0 }, null],
  [{ versionCode: 4.5 }, null],
  [{ versionName: "1/2" }, null],
  [{ versionName: "é" }, null],
  [{ versionName: "1".repeat(41) }, null],
  [{ url: "https://a.example/z.APK" }, { apkUrl: "https://a.example/z.APK" }],
  [{ url: "https://a.example/z.apk?x" }, { apkUrl: null }],
  [{ url: "http://a.example/z.apk", apkUrl: "https://a.example/z.apk" }, { apkUrl: null }],
  [{ notes: ["a", " ", 7, "b", "c", "d", "e"] }, { notes: ["a", "7", "b", "c", "d"] }],
  [{ notes: `${"x".repeat(199)}😀` }, { notes: ["x".repeat(199)] }],
  [
    { sha256: DIGEST, sizeBytes: "0" },
    { sha256: DIGEST.toLowerCase(), sizeBytes: null },
  ],
  [
    { sha256: DIGEST.slice(1), minVersionCode: -1 },
    { sha256: null, minVersionCode: 0 },
  ],
])("an Android release manifest with %j is validated", (raw, read) => {
  const release = parseAndroidRelease({ ...RELEASE, ...raw });
  if (read) expect(release).toMatchObject(read);
  else expect(release).toBeNull();
});

test.each([null, [], "text", {}])("%j is neither a release manifest nor a minimum build", (body) => {
  expect([parseAndroidRelease(body), parseVersionRule(body, "android")]).toEqual([null, null]);
});

test.each([
  [419, 420, 0, "available"],
  [419, 420, 420, "required"],
  [419, 419, 500, "none"],
  [null, 420, 420, "none"],
])("build %j, release %j, at least %j: %s", (installed, versionCode, minVersionCode, verdict) => {
  const release = parseAndroidRelease({ ...RELEASE, versionCode, minVersionCode });
  expect(androidUpdateVerdict(installed, release)).toBe(verdict);
  expect(shouldPrompt(verdict as "none", release, versionCode)).toBe(verdict === "required");
});

test("returning to the app checks again after half an hour, or when the clock was set back", () => {
  const now = 10 ** 9;
  const checks = [null, now + 1, now - 1_800_000, now - 1_799_999].map((lastAt) =>
    shouldCheck("foreground", lastAt, now),
  );
  expect([...checks, shouldCheck("manual", now, now)]).toEqual([true, true, true, false, true]);
});

test("only the published digest is installed", () => {
  const other = `${DIGEST.slice(1)}C`;
  const decisions = [
    verifyDecision(DIGEST, DIGEST.toLowerCase()),
    verifyDecision(DIGEST, other),
    verifyDecision(DIGEST, null),
  ];
  expect([...decisions, verifyDecision("", "")]).toEqual(["install", "mismatch", "mismatch", "unverifiable"]);
});

test("sizes and progress are formatted", () => {
  expect([-1, 1023, 1024, 1_048_575, 1_048_576].map(formatBytes)).toEqual([
    "0 B",
    "1023 B",
    "1 KB",
    "1024 KB",
    "1.0 MB",
  ]);
  expect([progressPercent(999, 1000), progressPercent(2, 1), progressPercent(1, null)]).toEqual([99, 100, null]);
  expect([hasRoomFor(10, DISK_MARGIN_BYTES + 10), hasRoomFor(10, DISK_MARGIN_BYTES + 9)]).toEqual([true, false]);
});

test.each([
  [new UpdateError("http", "HTTP 404"), "http"],
  [{ kind: "verify" }, "verify"],
  [{ kind: "odd" }, "unknown"],
  [new Error("Network request aborted"), "cancelled"],
  [new Error("ENOSPC: connection"), "no-space"],
  ["android.content.ActivityNotFoundException", "no-installer"],
  [new TypeError("Software caused connection abort"), "cancelled"],
  [new TypeError("Unable to resolve host"), "network"],
  [null, "unknown"],
])("the error %s is classified as %s", (error, kind) => {
  expect(classifyUpdateError(error)).toBe(kind);
});

test("an update that can't be verified or installed here isn't retried", () => {
  expect([
    failureCopy("unverifiable")?.retry,
    failureCopy("no-installer")?.retry,
    failureCopy("verify")?.retry,
  ]).toEqual([false, false, true]);
  expect(failureCopy("cancelled")).toBeNull();
});

const floor = (android: object, file = {}) => parseVersionRule({ ...file, android, ios: { minBuild: 7 } }, "android");

test.each([
  [floor({ minBuild: "0420" }), { minBuild: 420, message: null, url: null }],
  [floor({ minBuild: "abc", minBuildNumber: 500 }), null],
  [floor({ minBuild: null, minBuildNumber: 500 }), { minBuild: 500 }],
  [floor({ minBuild: 1, message: "  " }, { message: " Hello " }), { message: "Hello" }],
  [floor({ minBuild: 1, message: "x".repeat(301) }), { message: "x".repeat(300) }],
  [
    floor({ minBuild: 1, url: "http://a.example", storeUrl: "market://details?id=x" }),
    { url: "market://details?id=x" },
  ],
  [floor({ minBuild: 1, url: `https://${"a".repeat(493)}` }), { url: null }],
  [floor({ minBuild: 1, url: "javascript:alert(1)" }), { url: null }],
])("reads the minimum build from version file %#", (rule, expected) => {
  if (expected) expect(rule).toMatchObject(expected);
  else expect(rule).toBeNull();
});

test("when the version file can't be loaded, the last known minimum still applies to older builds", () => {
  const none = { answered: false, rule: null };
  const [high, low] = [floor({ minBuild: 500 }), floor({ minBuild: 300 })];
  expect([nextRule(high, none, 419), nextRule(low, none, 419)]).toEqual([high, null]);
  expect(nextRule(high, { answered: true, rule: null }, 419)).toBeNull();
  expect([mustUpdate(499, high), mustUpdate(500, high), mustUpdate(null, high)]).toEqual([true, false, false]);
  expect(updateUrl(null, "android")).toMatch(/\/android$/);
});
