import { shopId } from "@backend/world/ids";
import { everyday } from "@backend/world/scenarios/everyday";
import { caller, serve } from "@tests/services";
import { signIn } from "@/identity/auth";
import { toBoothReview } from "@/shops/console/booth.rules";
import { boothFields, EMPTY_FORM } from "@/shops/join/join.rules";
import { boothUploadUrl, createMyBooth, fetchMyBooth, getMyBooth, putToS3 } from "./booth";
import { myBoothReviews, replyToReview } from "./boothReviews";

const as = (name: string) => signIn(`${name}@example.org`, "demo");
const BRASS_NUT = shopId("brass-nut");

test("a second sign-up returns the first booth unchanged", async () => {
  serve();
  await as("marit");
  const form = { ...EMPTY_FORM, businessName: " Torque ", city: "Austin", province: "TX", country: "Canada" };
  const first = await createMyBooth(boothFields(form));
  expect(first).toMatchObject({ existing: false, location: { country: "United States", province: "Texas" } });
  const second = await createMyBooth(boothFields({ ...form, businessName: "Other" }));
  expect(second).toMatchObject({ id: first.id, businessName: "Torque", existing: true });
});

test("a failed read throws for the shop's console and counts as no shop page for the feed", async () => {
  const services = serve();
  await as("rafael");
  services.fault = "fail";
  await expect(fetchMyBooth()).rejects.toMatchObject({ status: 500 });
  expect(await getMyBooth()).toBeNull();
});

test.each([
  [200, { success: false }, null],
  [400, { error: "No booth" }, null],
  [400, {}, null],
  [403, { message: "You have no shop page." }, null],
  [403, { code: "NO_BOOTH" }, null],
  [404, {}, null],
  [403, "<html>", 403], // a proxy
  [401, { error: "Expired" }, 401],
  [408, { error: "Slow" }, 408],
  [429, { error: "Too many" }, 429],
  [503, { error: "Down" }, 503],
])("a response %i with %j means that there is no shop page, or fails", async (status, body, failure) => {
  serve();
  await as("marit");
  globalThis.fetch = async () => new Response(typeof body === "string" ? body : JSON.stringify(body), { status });
  if (failure) await expect(fetchMyBooth()).rejects.toMatchObject({ status: failure });
  else expect(await fetchMyBooth()).toBeNull();
});

test("a cover photo is added to the shop page only once it has been uploaded", async () => {
  serve();
  await as("rafael");
  const { uploadUrl, publicUrl } = await boothUploadUrl("a.jpg", "image/jpeg", "coverImage");
  await expect(putToS3(uploadUrl, "bytes", "image/gif")).rejects.toThrow("Upload failed (HTTP 403)");
  expect((await getMyBooth())?.coverImage).not.toBe(publicUrl);
  await putToS3(uploadUrl, "bytes", "image/jpeg");
  expect((await getMyBooth())?.coverImage).toBe(publicUrl);
});

test("a review reply counts only with proof that it went out as the shop", async () => {
  serve();
  await as("rafael");
  const [review = toBoothReview({})] = await myBoothReviews(BRASS_NUT);
  await replyToReview(review, BRASS_NUT, " Thanks ");
  expect((await myBoothReviews(BRASS_NUT))[0]?.ownerResponse).toBe("Thanks");
  globalThis.fetch = async () => Response.json({ success: true, data: { ownerResponse: "Thanks" } });
  await expect(replyToReview(review, BRASS_NUT, "Thanks")).rejects.toThrow("Could not confirm");
});

test("only the owner replies to reviews, and only the team reads them or answers inquiries, each once", async () => {
  const world = everyday();
  const call = caller(world, "/shops?_vmAction=");
  const reviewId = world.reviews.find((review) => review.shopId === BRASS_NUT)?.id;
  const reply = { reviewId, serviceId: BRASS_NUT, response: "Hi", actingAsBoothId: BRASS_NUT };
  const answer = { inquiryId: world.shopInquiries[0]?.id, response: "Hi" };
  expect((await call("gus", "POST", "respondToReview", reply)).status).toBe(403);
  expect((await call("andre", "POST", "respondToReview", reply)).status).toBe(403);
  expect((await call("andre", "GET", `getMyBoothReviews&boothId=${BRASS_NUT}`)).status).toBe(403);
  expect((await call("andre", "PUT", "respondToInquiry", answer)).status).toBe(404);
  expect((await call("gus", "PUT", "respondToInquiry", answer)).status).toBe(200);
  expect((await call("gus", "PUT", "respondToInquiry", answer)).status).toBe(200);
  expect((await call("gus", "PUT", "respondToInquiry", { ...answer, response: "Yes" })).code).toBe("ALREADY_ANSWERED");
});
