import { canReplyToReviews, readShopReview, reviewReplyBody } from "./reviews.rules";

test("the reviewer of a deleted account has no name or picture, and only an active shop's owner can reply", () => {
  const review = readShopReview({
    accountGone: "terminated",
    userName: "Al",
    userAvatar: "a.jpg",
    vendorResponse: " Hi",
  });
  expect(review).toMatchObject({ reviewerName: "Account terminated", reviewerAvatar: undefined, ownerResponse: " Hi" });
  expect(
    [{ status: "ACTIVE" }, { status: "ACTIVE", myRole: "staff" }, { myRole: "owner" }].map(canReplyToReviews),
  ).toEqual([true, false, false]);
  expect(reviewReplyBody({ serviceId: "s", reviewId: "r" }, "a/b", "Thanks")).toBeNull();
});
