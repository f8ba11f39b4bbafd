import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { numeric, trimmed } from "@/lib/read";
import { iso, limitOf, readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { Review, Shop, World } from "../../world/world";
import { notify } from "../notifications/notify";
import { personOf } from "../users/people";
import { finishedJobs } from "./finishedJobs";
import { findShop, roleAt, withShop } from "./rights";

/** The reviews of a shop, newest first. */
export const reviewsOf = (world: World, { id }: Shop) =>
  world.reviews.filter(({ shopId }) => shopId === id).sort((a, b) => b.createdAt - a.createdAt);

export function showShopReview(world: World, review: Review, url: string) {
  const { id, shopId, authorId, rating, car, response } = review;
  const reviewer = personOf(world, authorId, url);
  return {
    reviewId: id,
    serviceId: shopId,
    rating,
    reviewText: review.words,
    serviceType: review.service,
    createdAt: iso(review.createdAt),
    userId: authorId,
    userName: reviewer.displayName,
    userAvatar: reviewer.avatar,
    accountGone: "accountGone" in reviewer ? reviewer.accountGone : undefined,
    reviewer,
    ...(car && { vehicleYear: car.year, vehicleMake: car.make, vehicleModel: car.model }),
    ...(response && { ownerResponse: response.words, ownerResponseAt: iso(response.createdAt) }),
  };
}

/** Reviews of a shop's work: one for each job that it finished for the member. */
export const shopReviews = (world: World) =>
  new Hono()
    .get("/service/:shopId", withShop(world), (c) => {
      const newest = reviewsOf(world, c.var.shop).slice(0, limitOf(c, 20));
      return c.json({
        success: true,
        data: { reviews: newest.map((review) => showShopReview(world, review, c.req.url)) },
      });
    })
    .post("/", membersOnly(world), async (c) => {
      const { memberId } = c.var;
      const body = await readJson(c);
      const shop = findShop(world, body.serviceId);
      if (!shop) return refuse(c, 404, "NO_SHOP", "Shop not found");
      if (roleAt(shop, memberId)) return refuse(c, 403, "OWN_SHOP", "You can't review your own shop.");
      const rating = [1, 2, 3, 4, 5].find((stars) => stars === body.rating);
      const words = trimmed(body.reviewText);
      if (!rating || !words) return refuse(c, 400, "INCOMPLETE", "A review needs a rating and a text.");

      const jobs = finishedJobs(world, shop).filter(({ customerId }) => customerId === memberId);
      if (jobs.length === 0)
        return refuse(c, 403, "NO_JOB", "You can review a shop once it has finished a job for you.");
      const job = jobs.find(({ id }) => !world.reviews.some(({ jobId }) => jobId === id));
      if (!job) return refuse(c, 409, "REVIEWED", "You have already reviewed this job.");

      const make = trimmed(body.vehicleMake);
      const model = trimmed(body.vehicleModel);
      const car = make ? { year: numeric(body.vehicleYear) ?? undefined, make, model } : undefined;
      const review = {
        id: randomUUID(),
        authorId: memberId,
        shopId: shop.id,
        jobId: job.id,
        service: job.service,
        rating,
        words,
        car,
        createdAt: Date.now(),
      };
      world.reviews.push(review);
      notify(world, shop.ownerId ?? [], {
        type: "shop",
        title: `New review of ${shop.name}`,
        actionUrl: `/services/${shop.id}?tab=reviews`,
        actorId: memberId,
      });
      return c.json({ success: true, data: { review: showShopReview(world, review, c.req.url) } }, 201);
    });
