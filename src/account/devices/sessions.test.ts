import { when } from "./sessions.rules";

test.each([
  [89, "Active now"],
  [90, "2 min ago"],
  [3580, "1 hr ago"],
])("a session last used %i seconds ago shows %j", (seconds, words) => {
  expect(when(new Date(0).toISOString(), seconds * 1000)).toBe(words);
});
