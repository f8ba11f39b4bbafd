import { createHash } from "node:crypto";
import { Hono } from "hono";
import { readJson } from "../answers";
import { ownHostOnly } from "../ownHost";

// Large enough for the download to show progress. It can't be installed.
const PACKAGE = Buffer.alloc(6 * 1024 * 1024, "Zentrova");

/**
 * Stands in for the storage from which the app updates itself. To try an update, publish a newer build. To block older
 * ones, publish a minimum:
 * `curl -X PUT :8090/services/downloads/android/latest.json -d '{ "versionCode": 500, "minVersionCode": 450 }'`
 * `curl -X PUT :8090/services/downloads/app/versions.json -d '{ "android": { "minBuild": 500 } }'`
 */
export function downloads() {
  let release: object = {};
  let versions: object = {};

  return new Hono()
    .get("/android/latest.json", (c) =>
      c.json({
        platform: "android",
        versionCode: 1,
        versionName: "2026.12.1",
        notes: ["Meets near you open faster", "Photos of long builds load as you scroll"],
        url: new URL("/services/downloads/android/Zentrova.apk", c.req.url).href,
        sha256: createHash("sha256").update(PACKAGE).digest("hex"),
        sizeBytes: PACKAGE.length,
        ...release,
      }),
    )
    .put("/android/latest.json", ownHostOnly, async (c) => {
      release = await readJson(c);
      return c.body(null, 204);
    })
    .get("/android/Zentrova.apk", (c) =>
      c.body(PACKAGE, 200, {
        "content-type": "application/vnd.android.package-archive",
        "content-length": String(PACKAGE.length),
      }),
    )
    .get("/app/versions.json", (c) => c.json(versions))
    .put("/app/versions.json", ownHostOnly, async (c) => {
      versions = await readJson(c);
      return c.body(null, 204);
    });
}
