import { carReportTargetOf, reportTargetOf } from "./targets.rules";

test.each([
  [{ contentType: "club_post", clubId: "c1" }, "club_post", "/post/p1"],
  [{ contentType: "club_post" }, "post", "/post/p1"],
  [{ contentType: "forum" }, "post", "/community/forums/posts/p1"],
  [{ contentType: "shop_post", targetUrl: "/services/x" }, "shop_post", "/services/x"],
  [{}, "post", "/post/p1"],
])("the report data for %j", (fields, contentType, contextUrl) => {
  const target = reportTargetOf({ id: "p1", title: "Dad spec", ...fields });
  expect(target).toMatchObject({ contentType, contextUrl, contentId: "p1" });
});

test("a car is reported with its own content id", () => {
  const item = { id: "g", ownerId: "o 1", cars: [{ id: "c/1", ownerId: "o 1", make: "Honda", model: "Fit" }] };
  expect(carReportTargetOf(item)).toMatchObject({
    contentId: "o 1~c/1",
    snippet: "Honda Fit",
    contextUrl: "/my-garage/c%2F1?owner=o%201",
  });
  expect(carReportTargetOf({ id: "g" })).toBeNull();
});
