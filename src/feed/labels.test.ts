import { feedCounts } from "./labels.rules";

test("like and comment counts are read from any of their fields", () => {
  expect(feedCounts({ stats: { likes: "7" }, likeCount: 2, commentCount: 3 })).toEqual({ likes: 7, comments: 3 });
  expect(feedCounts({ likeCount: "many" })).toEqual({ likes: 0, comments: 0 });
});
