import { feedCounts } from "./labels.rules";

test("counts are read from wherever the item has them", () => {
  expect(feedCounts({ stats: { likes: "7" }, likeCount: 2, commentCount: 3 })).toEqual({ likes: 7, comments: 3 });
  expect(feedCounts({ likeCount: "many" })).toEqual({ likes: 0, comments: 0 });
});
