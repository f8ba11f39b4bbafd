import type { FeedItem } from "../feed.rules";
import { feedItemLikers, likerRowOf, likersEmptyCopy, likersPath, mergeLikerPages } from "./likers.rules";

const item = (fields: object): FeedItem => ({ id: "1", ...fields });
const car = { id: "v", ownerId: "o", likeCount: 3, commentCount: Number.NaN };

test.each([
  [{}, "/likers?contentType=build&contentId=1&limit=30"],
  [{ contentType: "shop_post" }, "/likers?contentType=shop_post&contentId=1&limit=30"],
  [{ contentType: "garage_car", cars: [car] }, "/likers?contentType=vehicle&contentId=o%7Ev&limit=30"],
  [{ contentType: "journey", id: "a/b" }, "/journey/a%2Fb/likes?limit=30"],
  [{ contentType: "club_post" }, "/posts/1/likes?limit=30"],
  [{ contentType: "garage_car" }, null],
  [{ contentType: "feeler" }, null],
])("the likers of %j are loaded from %s", (fields, path) => {
  const source = feedItemLikers(item(fields));
  expect(source && likersPath(source)).toBe(path);
});

test("likers with missing fields are read, each once", () => {
  const [first, again] = [likerRowOf({ id: "a", displayName: " ", username: "ana", badgePicks: [] }), { id: "a" }];
  expect(first).toMatchObject({ displayName: "ana", badgePicks: [], level: null, viewerFollows: false });
  expect(first).not.toHaveProperty("levelTitle");
  expect(likerRowOf({ id: 7 })).toBeNull();
  const rows = [first, likerRowOf(again), likerRowOf({ id: "b" })].filter((row) => row !== null);
  expect(mergeLikerPages([], rows).map(({ displayName }) => displayName)).toEqual(["ana", "Member"]);
  expect([likersEmptyCopy(3).title, likersEmptyCopy(undefined).title]).toEqual(["Nobody to show", "No likes yet"]);
});
