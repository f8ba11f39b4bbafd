import { reviewBody, reviewProblem } from "./newReview.rules";

test("a review reports its first problem, and includes a car only when there is one", () => {
  const draft = { serviceId: "", rating: 4, words: "a".repeat(15) };
  expect(reviewProblem({ ...draft, rating: 0, words: "" })).toMatch(/^Pick a star/);
  expect(reviewProblem({ ...draft, words: "a".repeat(14) })).toMatch(/^Say a little/);
  expect(reviewProblem(draft)).toMatch(/^Missing shop/);
  expect(reviewBody(draft, {}, undefined)).not.toHaveProperty("vehicleId");
  expect(reviewBody(draft, {}, { id: "c", year: "1999" })).toMatchObject({ userName: "Member", vehicleYear: 1999 });
});
