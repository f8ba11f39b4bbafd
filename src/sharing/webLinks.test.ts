import { feedItemWebPath, feedSendItem, withRef } from "./webLinks.rules";

test.each([
  ["https://a.example/x", "ana", "https://a.example/x?ref=ana"],
  ["https://a.example/x?", "ana", "https://a.example/x?ref=ana"],
  ["https://a.example/x?b=1#top", "ana", "https://a.example/x?b=1&ref=ana#top"],
  ["https://a.example/x?Ref=1", "ana", "https://a.example/x?Ref=1&ref=ana"],
  ["https://a.example/x?b=1&ref", "ana", null],
  ["https://a.example/x?ref=luc", "ana", null],
  ["https://a.example/x", "a&b=1", null],
  ["https://a.example/x", "a".repeat(41), null],
  ["/x", "ana", null],
  ["https://a.example/x", null, null],
])("%s shared by %s becomes %s", (url, code, link) => {
  expect(withRef(url, code)).toBe(link ?? url);
});

test.each([
  [{ id: "a b" }, "/community/builds/a%20b"],
  [{ id: "1", contentType: "journey", buildId: "b" }, "/community/builds/b/journey/1"],
  [{ id: "1", contentType: "journey" }, "/post/1"],
  [{ id: "1", contentType: "spotting", targetUrl: "/spotting/1" }, "/spotting/1"],
  [{ id: "1", contentType: "shop_post", targetUrl: "//elsewhere.example" }, "/post/1"],
  [{ id: "1", contentType: "feeler" }, "/post/1"],
])("the path of %j is %s", (item, path) => {
  expect(feedItemWebPath(item)).toBe(path);
});

test("only builds and their updates can be sent to chats", () => {
  const id = "0AF3C2D1-0000-4000-8000-000000000001";
  expect(feedSendItem({ id })).toEqual({ kind: "build", id: id.toLowerCase() });
  expect(feedSendItem({ id: `my-car-${id}`, contentType: "journey" })).toMatchObject({ kind: "journey" });
  expect([feedSendItem({ id: "short" }), feedSendItem({ id, contentType: "forum" })]).toEqual([null, null]);
});
