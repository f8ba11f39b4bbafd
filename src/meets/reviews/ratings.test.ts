import { normalizeReview } from "./organizerReviews.rules";
import { formatAverage, hostSummary, reviewReportTarget, reviewsBesideMeet } from "./ratings.rules";

test.each([
  [4.25, 3, "4.3"],
  [7, 2, "5.0"],
  ["4.5", "2", "4.5"],
  [4.8, undefined, "4.8"],
  [4.8, null, "—"],
  [0, 5, "—"],
])("an average of %s from %s ratings is shown as %s", (average, count, label) => {
  expect(formatAverage(average, count)).toBe(label);
});

test("the summary counts reviews and events", () => {
  expect(hostSummary({ averageRating: 5, totalReviews: 1, totalEvents: 1 })).toBe("5.0 from 1 review · 1 events run");
  expect(hostSummary({ averageRating: 0, totalReviews: 0, totalEvents: 3 })).toBe("No reviews yet.");
});

test("a report contains the rating and text, and members can't report their own review", () => {
  const review = { id: "r", authorId: "al", rating: 4.6, text: " great ", contextUrl: "https://elsewhere.example" };
  expect(reviewReportTarget(review, "al")).toBeNull();
  expect(reviewReportTarget(review, "me")).toMatchObject({ snippet: "5/5 — great" });
  expect(reviewReportTarget(review, "me")).not.toHaveProperty("contextUrl");
});

test("the meet's sheet lists the meet's own reviews first, without the viewer's", () => {
  const reviews = ["me:other", "al:this", "me:this"].map((id) =>
    normalizeReview({ id, userId: id.split(":")[0], eventId: id.split(":")[1] }),
  );
  expect(reviewsBesideMeet(reviews, "this", "me").map(({ id }) => id)).toEqual(["al:this", "me:other"]);
});
