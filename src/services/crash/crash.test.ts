import { readText, writeText } from "@/platform/files";
import { flushCrashReports, saveCrash, trackCrashRoute } from "./crashReports";
import { outboxParse } from "./report.rules";

jest.mock("@/platform/files", () => {
  const files = new Map<string, string>();
  return {
    readText(_: string, name: string) {
      if (files.get(name) === "unreadable") throw new Error("Could not read");
      return files.get(name) ?? null;
    },
    writeText: (_: string, name: string, text: string) => files.set(name, text),
    removeFile: (_: string, name: string) => files.delete(name),
  };
});

test("an error is sent once, without its device-only fields; a refused report waits", async () => {
  const bodies: Record<string, unknown>[] = [];
  let ok = false;
  globalThis.fetch = async (_, init) => {
    bodies.push(JSON.parse(String(init?.body)));
    return Response.json({ ok });
  };
  trackCrashRoute(["(tabs)"]);
  const error = new Error("Boom");
  expect(saveCrash(error, { screen: "Home" })).toMatchObject({ message: "Boom" });
  expect(saveCrash(error)).toBeNull();

  await flushCrashReports();
  expect(outboxParse(readText("document", "zv-crash-outbox.json"))).toMatchObject([{ attempts: 1 }]);
  ok = true;
  await Promise.all([flushCrashReports(), flushCrashReports()]);
  expect(readText("document", "zv-crash-outbox.json")).toBeNull();

  expect(bodies).toHaveLength(2);
  expect(bodies[1]).toMatchObject({ message: "Boom", screen: "Home", route: "/(tabs)", fatal: false });
  expect(bodies[1]).not.toHaveProperty("localId");
});

test("an outbox file that can't be read is replaced by the next report", () => {
  writeText("document", "zv-crash-outbox.json", "unreadable");
  saveCrash(new Error("Later"));
  expect(outboxParse(readText("document", "zv-crash-outbox.json"))).toMatchObject([{ message: "Later" }]);
});
