import { toBoothReview } from "./booth.rules";

test("malformed fields of a review get safe defaults", () => {
  expect(toBoothReview({ id: 7, rating: 7, comment: " ", vehicleYear: 1974, vehicleModel: "2002" })).toMatchObject({
    reviewId: "7",
    rating: 5,
    text: "",
    vehicle: "1974 2002",
    reviewerName: "Member",
  });
});
