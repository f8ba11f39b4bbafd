import { classifyUpdateError, failureCopy, UpdateError } from "./updateFailure.rules";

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
