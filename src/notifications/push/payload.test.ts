import { isNotificationTap, pushDataOf, pushTypeOf } from "./payload.rules";

test.each([
  [{ body: '{"actionUrl":"/a","type":"meet_nearby"}' }, "/a", "meet_nearby"],
  [{ actionUrl: "   ", type: "", body: { actionUrl: "/a", type: "like" } }, null, "unknown"],
  [{ actionUrl: 4, type: "a/b", body: "{" }, null, "unknown"],
  [null, null, "unknown"],
])("the push data %j has the link %j and the type %s", (data, actionUrl, type) => {
  expect([pushDataOf(data).actionUrl, pushTypeOf(data)]).toEqual([actionUrl, type]);
});

test("a response without an identifier isn't treated as a tap", () => {
  expect([null, {}, { notification: { request: { identifier: " " } } }].some(isNotificationTap)).toBe(false);
});
