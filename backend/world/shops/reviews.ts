import { idOf, shopId } from "../ids";
import { memberId } from "../people";
import type { Review } from "../world";

const DAY = 24 * 3_600_000;

const REVIEWS: [by: string, shop: string, service: string, rating: number, daysAgo: number, words: string][] = [
  [
    "marit",
    "brass-nut",
    "Carburettor synchronisation",
    5,
    12,
    "Idles like a sewing machine. Left with a lecture and a biscuit.",
  ],
  ["marit", "halden", "Seasonal change, on rims", 4, 41, "Fast and careful. The waiting room plant needs water."],
  [
    "samira",
    "second-lap",
    "Private morning, up to 30 cars",
    5,
    20,
    "Thirty cars, no complaints, one dog. Booking it again.",
  ],
  [
    "isaac",
    "brass-nut",
    "Pre-purchase inspection, classics",
    5,
    33,
    "Talked me out of a car. Best money I ever spent.",
  ],
  ["bilal", "pull-lab", "Three pulls and a printout", 4, 9, "Lower than I hoped and exactly what it makes."],
  ["kwame", "amber-skin", "Front protection film", 5, 27, "You can't see it, which is the point."],
  ["chidi", "halden", "Four-wheel alignment", 3, 58, "Straight now, but it took a second visit."],
];

/** Members' reviews of shops. */
export const reviews = (now: number): Review[] =>
  REVIEWS.map(([by, shop, service, rating, ago, words]) => ({
    id: idOf(`review ${by} ${shop}`),
    authorId: memberId(by),
    shopId: shopId(shop),
    service,
    rating,
    words,
    ...(rating < 4 && {
      response: { words: "You are right, and the second visit was on us.", createdAt: now - (ago - 1) * DAY },
    }),
    createdAt: now - ago * DAY,
  }));
