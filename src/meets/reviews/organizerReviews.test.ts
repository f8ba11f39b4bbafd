import { normalizeReview } from "./organizerReviews.rules";

test.each([{ accountGone: "former", username: "al" }, { userName: "Former member" }])(
  "a reviewer with a deleted account has no page or picture: %j",
  (raw) => {
    const { reviewerName, reviewerUsername, reviewerAvatar } = normalizeReview({ ...raw, avatar: "a.jpg" });
    expect([reviewerName, reviewerUsername, reviewerAvatar]).toEqual(["Former member", undefined, undefined]);
  },
);
