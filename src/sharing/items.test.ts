import { shareItemFor } from "./items.rules";

const uuid = "0a1b2c3d-0000-4000-8000-00000000abcd";

test.each([
  ["build", { id: `my-build-${uuid.toUpperCase()}` }, { kind: "build", id: uuid }],
  ["profile", { username: "@Marit" }, { kind: "profile", id: "marit" }],
  ["vehicle", { id: "abcd1234", userId: "not-a-uuid" }, null],
  ["vehicle", { id: "abcd1234" }, null],
])("the %s reference made from %j", (kind, object, item) => expect(shareItemFor(kind, object)).toEqual(item));
