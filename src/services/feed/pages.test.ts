import type { FeedItem } from "@/feed/feed.rules";
import { appendPage, canLoadMore, FeedError, feedFailureOf, parseFeedPage } from "./pages.rules";

const item = (id: unknown) => ({ id }) as FeedItem;

test.each([
  ["nested", { data: { items: [item("a")], nextBefore: "c1", hasMore: true } }, ["a"], true],
  ["at the top", { data: "x", items: [item("a")], nextBefore: "c1", hasMore: true }, ["a"], true],
  ["odd ids", { items: [item(""), item(7), null, {}, item("b")] }, ["b"], false],
  ["no cursor", { items: [], nextBefore: "", hasMore: true }, [], false],
  ["nothing", null, [], false],
])("a feed page is read from a response with %s", (_, body, ids, hasMore) => {
  const page = parseFeedPage(body);
  expect([page.items.map(({ id }) => id), page.hasMore]).toEqual([ids, hasMore]);
});

test("consecutive pages hold no item twice", () => {
  const page = appendPage([item("a"), item("b")], [item("b"), item("c"), item("c"), item("a"), item("d")]);
  expect(page.map(({ id }) => id)).toEqual(["a", "b", "c", "d"]);
  expect(canLoadMore({ hasMore: true, nextBefore: "c", lastBefore: "c" })).toBe(false);
});

test.each([
  [new FeedError("server", "x", 500), "server"],
  [Object.assign(new Error("gone"), { name: "AbortError" }), "offline"],
  [new TypeError("Network request failed"), "offline"],
  [new Error("SIGNED_OUT"), "signed_out"],
  ["SIGNED_OUT", "server"],
  [null, "server"],
])("%p is a failure of kind %s", (thrown, kind) => {
  expect(feedFailureOf(thrown)).toBe(kind);
});
