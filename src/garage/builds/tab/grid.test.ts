import { makeChips, metaLine, ofMake, withoutBlocked } from "./grid.rules";

test("the chips are the six most common makes, each in its most common spelling", () => {
  const builds = ["Audi", "bmw", " BMW", "BMW ", "", "Fiat", "Ford", "Kia", "Mini", "Saab", "Saab"].map((make, n) => ({
    id: `${n}`,
    make,
  }));
  expect(makeChips(builds)).toEqual(["All", "BMW", "Saab", "Audi", "Fiat", "Ford", "Kia"]);
  expect(ofMake(builds, "BMW")).toHaveLength(3);
});

test("builds of blocked members are hidden, whichever field names the owner", () => {
  const builds = [{ id: "1", userId: "x" }, { id: "2", user: { id: "x" } }, { id: "3" }];
  expect(withoutBlocked(builds, new Set(["x"]))).toEqual([{ id: "3" }]);
});

test('a build with one modification says "mod", not "mods"', () => {
  expect(metaLine({ id: "b", modifications: [{}], views: 7 })).toBe("1 mod · 7 views · 0 following");
});
