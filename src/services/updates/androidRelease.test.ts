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
