import { asShopPost, parseShopPostResponse } from "./shopPosts.rules";

describe("a shop post", () => {
  const raw = { id: "p-1", contentType: "shop_post", author: { kind: "booth", id: "s", slug: "a b" } };

  test("takes its shop from its author, and ignores a link that leaves the site", () => {
    const post = asShopPost({
      ...raw,
      content: "",
      description: "x",
      likeCount: 0,
      stats: { likes: 7 },
      targetUrl: "//x.example",
    });
    expect(post).toMatchObject({
      content: "",
      likeCount: 0,
      shop: { id: "s" },
      targetUrl: "/services/a%20b?tab=posts&post=p-1",
    });
  });

  test.each([
    [500, { error: "" }, "HTTP 500"],
    [200, { data: { post: { ...raw, id: "p-2" } } }, "different post"],
    [200, { data: { post: { ...raw, author: { kind: "user", id: "m" } } } }, "can’t read"],
  ])("throws for a response with %i %j", (status, body, words) => {
    expect(() => parseShopPostResponse(status, body, "p-1")).toThrow(words);
  });
});
