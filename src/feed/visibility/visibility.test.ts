import { normalizeVisibility, visibilityMarkFor } from "./visibility.rules";

test.each([
  [undefined, "PUBLIC"],
  ["", "PUBLIC"],
  [" Everyone ", "PUBLIC"],
  ["Friends-Only", "FRIENDS"],
  ["followers only", "FRIENDS"],
  ["friends__only", "PRIVATE"],
  ["  ", "PRIVATE"],
  [0, "PRIVATE"],
])("the visibility %j is read as %s", (stored, visibility) => {
  expect(normalizeVisibility(stored)).toBe(visibility);
});

test("only the author sees who may see a post", () => {
  expect([
    visibilityMarkFor("friends", true),
    visibilityMarkFor("friends", false),
    visibilityMarkFor(null, true),
  ]).toEqual(["FRIENDS", null, null]);
});
