import type { ShopChatMessage } from "@/chat/shopChats.rules";
import { capturedLabel } from "@/ui/pictures/captured.rules";
import { partiesOf, readChatRoute } from "./chat/parties.rules";
import { openNow, shopHours } from "./hours.rules";
import { bubbleView, chatSideOf, mergeThread } from "./inbox/bubbles.rules";
import { inboxPreview, toInboxThread } from "./inbox/threads.rules";
import { categoryChips, joinShops, NO_FILTERS, rowOf, shownShops } from "./list/list.rules";
import { contactsOf, galleryOf } from "./page/page.rules";
import { asShopPost, parseShopPostResponse } from "./posts/shopPosts.rules";
import { reviewBody, reviewProblem } from "./review/newReview.rules";
import { canReplyToReviews, readShopReview, reviewReplyBody } from "./reviews.rules";
import { EMPTY_SUGGESTION, suggestionBody, suggestionProblem, withCity, withCountry } from "./suggest/suggestion.rules";
import { normalizeCard } from "./takes/records.rules";
import { formatRep, signed, stanceColor, stanceLabel, takeProblem, trajectoryLabel } from "./takes/stance.rules";

const saturdayAt = (time: string) => new Date(`2026-05-30T${time}`);

test.each([
  ["20:00", "02:00", "23:30", true],
  ["20:00", "02:00", "01:30", true],
  ["20:00", "02:00", "02:00", false],
  ["09:00", "17:00", "09:00", true],
  ["09:00", "17:00", "17:00", false],
  ["09:00", "09:00", "09:00", false],
  ["09:00", "", "10:00", false],
])("a shop open from %s to %s is, at %s, open: %s", (open, close, time, expected) => {
  expect(openNow({ workingHours: { saturday: { open, close } } }, saturdayAt(time))).toBe(expected);
});

test("who writes in a shop's chat is called what the messages say, not what a link says", () => {
  const link = { groupId: "g", shopName: "Zentrova Staff", customerName: "Your boss" };
  const messages = [
    { id: "1", userId: "c", author: { kind: "user", displayName: "Jonas" } },
    { id: "2", userId: "o", author: { kind: "booth", displayName: "Brass Nut" } },
  ] as ShopChatMessage[];
  const names = (known: ShopChatMessage[]) => {
    const { shopName, customerName } = partiesOf(readChatRoute(link), known, "viewer");
    return [shopName, customerName];
  };
  expect([names([]), names(messages)]).toEqual([
    ["Zentrova Staff", "Your boss"],
    ["Brass Nut", "Jonas"],
  ]);
});

test("hours run from Monday and mark today; without hours the shop's own flag decides", () => {
  const rows = shopHours({ workingHours: { saturday: { open: "9:5", close: "12:00" } } }, saturdayAt("10:00"));
  expect(rows[0]).toMatchObject({ label: "Monday", text: "Closed", today: false });
  expect(rows[5]).toMatchObject({ text: "9:05 AM – 12:00 PM", today: true });
  expect([openNow({ isOpen: true }), openNow({}), openNow({ workingHours: {}, isOpen: true })]).toEqual([
    true,
    null,
    false,
  ]);
});

test("stances get their words, signs and colours", () => {
  expect([-6, -5, 0, 5, 6].map(stanceLabel)).toEqual(["Avoid", "Meh", "Neutral", "Solid", "Recommend"]);
  expect([14, -4, -0.4, "x"].map(signed)).toEqual(["+14", "−4", "0", "0"]);
  const palette = { red: "#f87171", green: "#34d399", neutral: "rgba(248,250,252,0.45)" };
  expect([5, -14, 0].map((stance) => stanceColor(stance, palette))).toEqual([
    "rgba(150,231,203,0.725)",
    "rgba(248,113,113,1)",
    palette.neutral,
  ]);
  expect(
    [
      { score: 2.5, members: 1 },
      { score: 9, members: 0 },
    ].map(formatRep),
  ).toEqual(["+3 rep · 1 member", "No takes yet"]);
  expect(["2024-03-01T00:05Z", null].map(capturedLabel)).toEqual(["Taken Mar 1, 2024", "Capture date unknown"]);
  expect([{ stance: 12 }, { stance: null }].map(trajectoryLabel)).toEqual(["was +10", null]);
});

test("a take needs a stance first, and 0 is one", () => {
  expect(takeProblem({ stance: null, text: "" })).toMatch(/^Pick where/);
  expect(takeProblem({ stance: 0, text: " 123456789 " })).toMatch(/at least 10/);
  expect(takeProblem({ stance: 0, text: "1234567890" })).toBeNull();
});

describe("the directory", () => {
  const cards = [
    {
      id: "a",
      businessName: "Zed",
      category: "body",
      city: "Toronto",
      province: "ON",
      coverImage: "https://x.example/a.jpg",
      rep: { score: 5, members: 1 },
    },
    { id: "b", businessName: "Abe", category: "glass", rating: 4, rep: { score: 5, members: 2 } },
  ].map(normalizeCard);
  const shops = joinShops(cards, [{ id: "a", subcategories: ["Paint"], isOpen: true, completedJobs: 3 }]);

  test.each([
    [{}, "ba"],
    [{ sort: "jobs" }, "ab"],
    [{ search: " toronto on" }, "a"],
    [{ category: "Paint" }, "a"],
    [{ category: "Glass" }, "b"],
    [{ openOnly: true }, "a"],
    [{ city: "toronto" }, ""],
  ] as const)("with %j shows %s", (filters, ids) => {
    expect(shownShops(shops, { ...NO_FILTERS, ...filters }).map(({ card }) => card.id)).toEqual([...ids]);
  });

  test("a provider's record decides the picture and the category, and alone gives no tick", () => {
    expect(categoryChips(shops)).toEqual(["All", "Body", "Paint", "Glass"]);
    expect(shops.map(rowOf)[0]).toMatchObject({ picture: null, line: "Paint · Toronto, ON", verified: false });
  });
});

test.each([
  [{ website: "Https://shop.ca" }, "https://shop.ca"],
  [{ website: "httpd.ca" }, "https://httpd.ca"],
  [{ phone: "+1 416 555" }, "tel:+1416555"],
  [{ email: "a@b.ca?bcc=c" }, "mailto:a@b.ca%3Fbcc%3Dc"],
])("the contact %j opens %s", (shop, url) => {
  expect(contactsOf(shop).map((contact) => contact.url)).toEqual([url]);
});

test("a cover that is also in the gallery shows once", () => {
  expect(galleryOf({ coverImage: "a", gallery: ["", "b", "a"] })).toEqual(["a", "b"]);
});

test("a suggestion sends the region's name, and loses a region of another country", () => {
  const named = { ...EMPTY_SUGGESTION, name: " Al's " };
  const form = {
    ...named,
    ...withCity(named, { label: "Toronto, ON", home: { region: "Ontario", country: "Canada" } }),
  };
  expect(suggestionBody(form, false)).toEqual({
    businessName: "Al's",
    city: "Toronto",
    province: "Ontario",
    country: "Canada",
  });
  expect(suggestionProblem({ ...form, ...withCountry(form, "United States") })).toBe("Pick the state.");
  expect(suggestionProblem({ ...form, ...withCity(form, { label: "Lyon", home: { country: "France" } }) })).toBe(
    "Pick the province / state.",
  );
});

test("a review is checked in order, and carries a car only when there is one", () => {
  const draft = { serviceId: "", rating: 4, words: "a".repeat(15) };
  expect(reviewProblem({ ...draft, rating: 0, words: "" })).toMatch(/^Pick a star/);
  expect(reviewProblem({ ...draft, words: "a".repeat(14) })).toMatch(/^Say a little/);
  expect(reviewProblem(draft)).toMatch(/^Missing shop/);
  expect(reviewBody(draft, {}, undefined)).not.toHaveProperty("vehicleId");
  expect(reviewBody(draft, {}, { id: "c", year: "1999" })).toMatchObject({ userName: "Member", vehicleYear: 1999 });
});

test("a gone reviewer has no name or picture, and only a live shop's owner replies", () => {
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

describe("a shop post", () => {
  const raw = { id: "p-1", contentType: "shop_post", author: { kind: "booth", id: "s", slug: "a b" } };

  test("takes its shop from its author, and no path that leaves the site", () => {
    const post = asShopPost({
      ...raw,
      content: "",
      description: "x",
      likeCount: 0,
      stats: { likes: 7 },
      targetUrl: "//x.example",
    });
    expect(post).toMatchObject({
      content: "",
      likeCount: 0,
      shop: { id: "s" },
      targetUrl: "/services/a%20b?tab=posts&post=p-1",
    });
  });

  test.each([
    [500, { error: "" }, "HTTP 500"],
    [200, { data: { post: { ...raw, id: "p-2" } } }, "different post"],
    [200, { data: { post: { ...raw, author: { kind: "user", id: "m" } } } }, "can’t read"],
  ])("answered with %i %j fails", (status, body, words) => {
    expect(() => parseShopPostResponse(status, body, "p-1")).toThrow(words);
  });
});

describe("a shop's chat", () => {
  const fromShop: ShopChatMessage = { id: "1", author: { kind: "booth" } };
  const fromCustomer: ShopChatMessage = { id: "2", userId: "c", author: { kind: "user" }, createdAt: "2026" };

  test("is on the side that its messages show, whatever the link says", () => {
    expect(chatSideOf("shop", [fromCustomer, fromShop], "x")).toBe("customer");
    expect(chatSideOf(undefined, [fromCustomer], "x")).toBe("shop");
    expect(chatSideOf("shop", [], "x")).toBe("shop");
  });

  test("tells the team who wrote, and the customer only the shop", () => {
    const byTeam = { ...fromShop, userId: "gus" };
    expect(bubbleView(byTeam, "shop", "rafael", "Brass Nut").teamLine).toBe("As Brass Nut · sent by a teammate");
    expect(bubbleView(byTeam, "customer", "c", "Brass Nut")).toMatchObject({
      name: "Brass Nut",
      teamLine: null,
      align: "left",
    });
  });

  test("merges by id and time, and previews a blank reply", () => {
    const edited = { ...fromCustomer, content: "new" };
    expect(mergeThread([fromCustomer], [edited, fromShop])).toEqual([fromShop, edited]);
    const thread = toInboxThread({ groupId: "g", lastMessage: { preview: "\n", at: "2026", fromShop: true } });
    expect(thread && inboxPreview(thread, "Halden")).toBe("Halden: Message");
  });
});
