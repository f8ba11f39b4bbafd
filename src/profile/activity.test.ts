import {
  activityKey,
  BUILD_LINK_WINDOW_MS,
  buildRefsFrom,
  carPhotoUrl,
  carSubtitle,
  carTitle,
  garageEvents,
  mergeActivity,
} from "./activity.rules";

const day = (n: number, hours = 0) => new Date(Date.UTC(2026, 2, n, hours)).toISOString();
const car = (id: string, createdAt?: string, more = {}) => ({ id, createdAt, ...more });
const post = (id: string, createdAt?: string, more = {}) => ({ id, createdAt, ...more });

const builds = [{ id: "b", createdAt: day(10) }];

test.each([
  ["one that was just added", {}, true],
  ["one without a time", { createdAt: undefined }, false],
  ["one that was sold", { currentlyOwned: "false" }, false],
  ["one sold for somebody else", { listingMode: "behalf" }, false],
  ["one for sale", { listingMode: "direct" }, true],
  ["one whose build began the same day", { createdAt: day(9, 1), sharedBuildId: "b" }, false],
  ["one whose build began days later", { createdAt: day(8, 23), sharedBuildId: "b" }, true],
  ["one added after its build", { createdAt: day(12), sharedBuildId: "b" }, false],
  ["one whose build isn't shown", { sharedBuildId: "other" }, true],
])("a car in the garage, %s, counts as activity: %p", (_, more, isNews) => {
  expect(garageEvents([car("1", day(5), more)], builds)).toHaveLength(isNews ? 1 : 0);
});

test("a build's time is that of its first appearance, also when that was in a post", () => {
  const refs = buildRefsFrom(builds, [post("x", day(3), { contentType: "build", buildId: "b" }), post("y", day(1))]);
  expect(refs).toHaveLength(2);
  const before = new Date(Date.parse(day(3)) - BUILD_LINK_WINDOW_MS - 1).toISOString();
  const cars = [car("1", day(5), { sharedBuildId: "b" }), car("2", before, { sharedBuildId: "b" })];
  expect(garageEvents(cars, refs).map(({ id }) => id)).toEqual(["2"]);
});

test("posts and cars are sorted by time, newest first", () => {
  const posts = [post("a", day(5)), post("undated"), post("b", day(3))];
  const cars = [car("old", day(1)), car("same", day(5)), car("new", day(6))];
  const keys = (options = {}) => mergeActivity(posts, cars, [], options).map(activityKey);
  expect(keys()).toEqual(["car-new", "post-a", "car-same", "post-b", "car-old", "post-undated"]);
  expect(keys({ postsHitLimit: true })).not.toContain("car-old");
});

test("a car's title, subtitle and photo", () => {
  expect([carTitle({ year: 0, make: "Lada" }), carTitle({})]).toEqual(["Lada", "A car"]);
  expect(carSubtitle({ trim: " GT ", color: "" })).toBe("GT");
  expect(carPhotoUrl({ images: ["a", { url: "b", isPrimary: true }] })).toBe("b");
  expect(carPhotoUrl({ images: [{}, { url: "b" }, "a"] })).toBe("b");
  expect(carPhotoUrl({ images: "a" })).toBeNull();
});
