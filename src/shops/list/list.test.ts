import { normalizeCard } from "../takes/records.rules";
import { categoryChips, joinShops, NO_FILTERS, rowOf, shownShops } from "./list.rules";

describe("the shop directory", () => {
  const cards = [
    {
      id: "a",
      businessName: "Zed",
      category: "body",
      city: "Toronto",
      province: "ON",
      coverImage: "https://x.example/a.jpg",
      rep: { score: 5, members: 1 },
    },
    { id: "b", businessName: "Abe", category: "glass", rating: 4, rep: { score: 5, members: 2 } },
  ].map(normalizeCard);
  const shops = joinShops(cards, [{ id: "a", subcategories: ["Paint"], isOpen: true, completedJobs: 3 }]);

  test.each([
    [{}, "ba"],
    [{ sort: "jobs" }, "ab"],
    [{ search: " toronto on" }, "a"],
    [{ category: "Paint" }, "a"],
    [{ category: "Glass" }, "b"],
    [{ openOnly: true }, "a"],
    [{ city: "toronto" }, ""],
  ] as const)("with the filters %j lists %s", (filters, ids) => {
    expect(shownShops(shops, { ...NO_FILTERS, ...filters }).map(({ card }) => card.id)).toEqual([...ids]);
  });

  test("takes picture and category from the provider's record, which alone doesn't make a shop verified", () => {
    expect(categoryChips(shops)).toEqual(["All", "Body", "Paint", "Glass"]);
    expect(shops.map(rowOf)[0]).toMatchObject({ picture: null, line: "Paint · Toronto, ON", verified: false });
  });
});
