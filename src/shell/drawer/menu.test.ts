import { menuFor, menuMatches } from "./menu.rules";

const labels = (groups: string[], expanded = true) => menuFor(groups, expanded).items.map(({ label }) => label);

test.each([
  [[], []],
  [["Admin"], ["Cart", "Car Buying Help", "My Car Requests"]],
  [["Admins"], ["Moderation"]],
])("members of the groups %j also see %j", (groups, more) => {
  const everyone = labels([]);
  expect(labels(groups).filter((label) => !everyone.includes(label))).toEqual(more);
  expect(labels(groups, false)).toHaveLength(10);
});

test.each([
  ["/", ["Home"]],
  ["/club/1/about", ["ZV Clubs"]],
  ["/claim/abcd2345", ["Car Spotting"]],
  ["/shop-post/1", ["Shop Rep"]],
  ["/meets", ["Meets & Events"]],
  ["/build-new", []],
])("on the path %s, the menu marks %j", (path, marked) => {
  const { items } = menuFor(["VerifiedEmployee"], true);
  expect(items.filter((item) => menuMatches(item, path)).map(({ label }) => label)).toEqual(marked);
});
