import { type Context, Hono } from "hono";
import { oneOf, type Raw, text, trimmed } from "@/lib/read";
import { reviewReplyProblem } from "@/shops/reviews.rules";
import { iso, readJson, refuse } from "../../answers";
import { membersOnly } from "../../tokens";
import type { Shop, World } from "../../world/world";
import { notify } from "../notifications/notify";
import { makePhotoUpload } from "../uploads";
import { personOf } from "../users/people";
import { boothProblem, changeBooth } from "./boothChanges";
import { newShop } from "./reputation";
import { roleAt, statusOf } from "./rights";
import { reviewsOf, showShopReview } from "./shopReviews";
import { showProvider } from "./show";

type Call = { c: Context; world: World; memberId: string; body: Raw };
type Action = (call: Call) => Response;

const answer = (c: Context, data: unknown) => c.json({ success: true, data });

const boothsOf = ({ world, memberId }: Call) => world.shops.filter((shop) => roleAt(shop, memberId));

/** The shop that the member owns, else the first one where they work. */
const myBooth = (call: Call) => boothsOf(call).find(({ ownerId }) => ownerId === call.memberId) ?? boothsOf(call)[0];

const show = ({ c, world, memberId }: Call, shop: Shop) => ({
  ...showProvider(world, shop, memberId, c.req.url),
  myRole: roleAt(shop, memberId),
});

/** An action for a shop's team. It concerns the shop that the request names, else the member's own. */
const forTeam =
  (action: (call: Call, shop: Shop) => Response): Action =>
  (call) => {
    const named = call.body.actingAsBoothId ?? call.body.boothId ?? call.c.req.query("boothId");
    const shop = named === undefined ? myBooth(call) : boothsOf(call).find(({ id }) => id === named);
    return shop ? action(call, shop) : refuse(call.c, 403, "NOT_ALLOWED", "Only its team can act for this shop.");
  };

function createMyBooth(call: Call) {
  const { c, world, memberId, body } = call;
  const existing = myBooth(call);
  if (existing) return answer(c, { booth: show(call, existing), existing: true });
  if (![body.businessName, body.city, body.country].every(trimmed))
    return refuse(c, 400, "INCOMPLETE", "A shop needs a name, a city and a country.");
  const shop = { ...newShop(world, body), ownerId: memberId, provisional: true, summary: trimmed(body.description) };
  world.shops.push(shop);
  return answer(c, { booth: show(call, shop) });
}

function updateMyBooth(call: Call, shop: Shop) {
  const problem = boothProblem(call.body);
  if (problem) return refuse(call.c, 400, "INVALID", problem);
  changeBooth(shop, call.body);
  return answer(call.c, { booth: show(call, shop) });
}

function listInquiries({ c, world }: Call, shop: Shop) {
  const inquiries = world.shopInquiries
    .filter(({ shopId }) => shopId === shop.id)
    .sort((a, b) => b.createdAt - a.createdAt)
    .map(({ id, customerId, words, response, createdAt }) => ({
      id,
      customerName: personOf(world, customerId, c.req.url).displayName,
      message: words,
      response,
      status: response ? "responded" : "new",
      createdAt: iso(createdAt),
    }));
  return answer(c, { inquiries });
}

function respondToInquiry({ c, world, body }: Call, shop: Shop) {
  const inquiry = world.shopInquiries.find(({ id, shopId }) => id === body.inquiryId && shopId === shop.id);
  if (!inquiry) return refuse(c, 404, "NO_INQUIRY", "Inquiry not found");
  const response = trimmed(body.response);
  if (!response) return refuse(c, 400, "EMPTY", "Write a reply first.");
  if (inquiry.response === response) return answer(c, {});
  if (inquiry.response) return refuse(c, 409, "ALREADY_ANSWERED", "This inquiry has already been answered.");
  inquiry.response = response;
  notify(world, inquiry.customerId, {
    type: "shop",
    title: `${shop.name} answered your inquiry`,
    message: response,
    actionUrl: `/services/${shop.id}`,
  });
  return answer(c, {});
}

function respondToReview({ c, world, memberId, body }: Call, shop: Shop) {
  if (roleAt(shop, memberId) !== "owner" || statusOf(shop) !== "ACTIVE")
    return refuse(c, 403, "NOT_ALLOWED", "Only the owner of a live shop replies to its reviews.");
  const review = reviewsOf(world, shop).find(({ id }) => id === body.reviewId);
  if (!review) return refuse(c, 404, "NO_REVIEW", "Review not found");
  const problem = reviewReplyProblem(text(body.response));
  if (problem) return refuse(c, 400, "INVALID", problem);
  if (!review.response) {
    const title = `${shop.name} replied to your review`;
    notify(world, review.authorId, { type: "shop", title, actionUrl: `/services/${shop.id}?tab=reviews` });
  }
  review.response = { words: trimmed(body.response), createdAt: Date.now() };
  return c.json({ success: true, actedAs: { boothId: shop.id }, data: showShopReview(world, review, c.req.url) });
}

function startUpload({ c, world, memberId, body }: Call, shop: Shop) {
  const kind = oneOf(["coverImage", "gallery"] as const, body.imageType);
  const made = makePhotoUpload(world, c.req.url, memberId, text(body.fileType));
  if (!made) return refuse(c, 400, "BAD_TYPE", "Only photos can be added.");
  // Only uploads for a post name the shop. Those photos don't go on the shop's page.
  const upload = world.uploads.find(({ id }) => id === made.id);
  if (upload && kind && body.boothId === undefined) upload.shopPhoto = { shopId: shop.id, kind };
  return answer(c, { uploadUrl: made.uploadUrl, publicUrl: made.fileUrl });
}

const ACTIONS: Record<string, Action> = {
  "GET getMyBooths": (call) =>
    answer(
      call.c,
      boothsOf(call).map((shop) => show(call, shop)),
    ),
  "GET getMyBooth": (call) => {
    const shop = myBooth(call);
    return answer(call.c, { booth: shop ? show(call, shop) : null });
  },
  "POST createMyBooth": createMyBooth,
  "PUT updateMyBooth": forTeam(updateMyBooth),
  "GET getMyBoothAnalytics": forTeam(({ c }, { views = 0 }) => answer(c, { analytics: { views } })),
  "GET getMyBoothInquiries": forTeam(listInquiries),
  "PUT respondToInquiry": forTeam(respondToInquiry),
  "GET getMyBoothReviews": forTeam(({ c, world }, shop) =>
    answer(
      c,
      reviewsOf(world, shop).map((review) => showShopReview(world, review, c.req.url)),
    ),
  ),
  "POST respondToReview": forTeam(respondToReview),
  "POST generateBoothImageUploadUrl": forTeam(startUpload),
};

/** The console of a shop's team. All actions share one address, and the query's `_vmAction` selects one. */
export const booth = (world: World) =>
  new Hono().on(["GET", "POST", "PUT"], "/", membersOnly(world), async (c) => {
    const action = ACTIONS[`${c.req.method} ${c.req.query("_vmAction")}`];
    if (!action) return refuse(c, 400, "UNKNOWN_ACTION", "That can't be done here.");
    return action({ c, world, memberId: c.var.memberId, body: await readJson(c) });
  });
