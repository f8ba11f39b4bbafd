import { CAR_COMMENT_MAX, carCommentDraft, garageCarRoute, garageCarTitle, garageHeadline } from "./garageCars.rules";

test.each([
  [{ cars: [{ id: "1", title: "Audi A4" }] }, "added an Audi A4 to their garage"],
  [{ cars: [{ id: "1", year: 2004, make: "Honda", model: "S2000" }] }, "added a 2004 Honda S2000 to their garage"],
  [{ cars: [{ id: "1", year: 0 }] }, "added a car to their garage"],
  [{ cars: [{ id: "1" }, { id: "2" }, {}], carCount: 1 }, "added 2 cars to their garage"],
  [{ cars: [{ id: "1" }], carCount: 3.5 }, "added 3 cars to their garage"],
])("the kind, chip and context of %j", (item, headline) => {
  expect(garageHeadline(item)).toBe(headline);
});

test("a car has a title, a route and validated comments", () => {
  const car = { id: "c", ownerId: "o" };
  expect(garageCarTitle({ year: 1990.5, model: " MX-5 " })).toBe("MX-5");
  expect(garageCarRoute(car, "o").params).toEqual({ id: "c" });
  expect(garageCarRoute(car, "", { comments: true }).params).toEqual({ id: "c", owner: "o", comments: "1" });
  expect(carCommentDraft(` ${"x".repeat(CAR_COMMENT_MAX)} `)).toHaveProperty("content");
  expect(carCommentDraft("x".repeat(CAR_COMMENT_MAX + 1))).toEqual({ error: "Keep it under 1000 characters" });
  expect(carCommentDraft(" ")).toEqual({ error: "Write something first" });
});
