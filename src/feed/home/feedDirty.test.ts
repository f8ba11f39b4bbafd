import { markFeedDirty, markProfileDirty, takeFeedDirty } from "./feedDirty";

test("a change that Home already shows doesn't reload it, and leaves it to reload after others", () => {
  markProfileDirty();
  expect(takeFeedDirty()).toBe(false);
  markFeedDirty();
  markProfileDirty();
  expect(takeFeedDirty()).toBe(true);
});
