import type { MarketListing } from "@/market/listings.rules";
import { EMPTY_FLAGS } from "@/services/feed/flags.rules";
import type { ServiceProvider } from "@/shops/shops.rules";
import type { FeedItem } from "../feed.rules";
import { pageRows, showable, weave } from "./weave.rules";

const make = <T>(name: string, count: number) =>
  Array.from({ length: count }, (_, n) => ({ id: `${name}${n + 1}`, contentType: "forum" }) as T);
const [shops, listings] = [make<ServiceProvider>("s", 5), make<MarketListing>("l", 12)];
const keys = (rows: { key: string }[]) => rows.map(({ key }) => key.replace(/^\w+-/, "")).join(" ");

test.each([
  [7, "p1 p2 p3 s1 p4 p5 l1 p6 s2 p7"],
  [0, "s1 s2 s3 l1 l2 l3 l4"],
])("%d posts are mixed with shops and listings", (count, order) => {
  expect(keys(weave(make("p", count), shops, listings))).toBe(order);
});

test("a shop comes before a listing when both are due", () => {
  expect(keys(weave(make("p", 15), shops, listings))).toMatch(/p15 s5 l3$/);
});

const held = (items: FeedItem[], firstPageSize = items.length) => ({ items, firstPageSize, error: null });
const inputs = { following: held([]), flags: EMPTY_FLAGS, shops, listings, signedIn: true };

test("later pages get no shops or listings, even when the whole first page is hidden", () => {
  const items = make<FeedItem>("p", 8);
  const hidden = new Set(["forum:p1", "forum:p2"]);
  const rows = (flags = EMPTY_FLAGS) => keys(pageRows({ ...inputs, flags, main: held(items, 2) })["For You"]);
  expect(rows()).toBe("p1 p2 p3 p4 p5 p6 p7 p8");
  expect(rows({ ...EMPTY_FLAGS, hidden })).toBe("s1 s2 s3 l1 l2 l3 l4 p3 p4 p5 p6 p7 p8");
});

test.each([
  ["p3", "p1 p2 p3 s1 p4 p5 l1 p6 s2 p7"],
  ["p4", "p1 p2 p3 p4 p5 l1 p6 s1 p7"],
  ["p7", "p1 p2 p3 p4 p5 l1 p6 p7"],
])("shops that load while %s is in view are inserted below it", (post, order) => {
  const rows = pageRows({ ...inputs, main: held(make("p", 7)), lastRead: { "For You": post } });
  expect(keys(rows["For You"])).toBe(order);
});

test("each page shows its own kinds of content", () => {
  const kinds = [undefined, "build", "journey", "forum", "club_post"];
  const items = kinds.map((contentType) => ({ id: contentType ?? "plain", contentType }));
  const rows = pageRows({ ...inputs, shops: [], listings: [], main: held(items), following: held(items) });
  expect(Object.values(rows).map(keys)).toEqual([
    "plain build journey forum club_post",
    "plain build journey forum club_post",
    "build journey",
    "club_post",
    "",
    "",
  ]);
  const failed = pageRows({
    ...inputs,
    signedIn: false,
    main: { ...held([]), error: "offline" },
    following: held(items),
  });
  expect([failed.Following, failed["For You"]]).toEqual([[], []]);
});

const meet = { id: "m1" };
const author = { id: "a" };
const going = { id: "1", contentType: "meet_going", meet, author, goers: [{ id: "b" }], goerIds: ["b", "c"] };
const flags = { ...EMPTY_FLAGS, blocked: new Set(["a", "b"]), hidden: new Set(["forum:2", "build:3"]) };

test.each([
  ["a friend who goes, posted by a blocked member", going, true],
  ["only blocked members go", { ...going, goerIds: ["b"] }, false],
  ["nobody goes", { ...going, goers: [] }, false],
  ["a meet near by", { id: "1", contentType: "nearby_meet", meet }, true],
  ["no meet near by", { id: "1", contentType: "nearby_meet" }, false],
  ["a blocked author", { id: "1", author }, false],
  ["a hidden thread", { id: "2", contentType: "forum" }, false],
  ["a hidden build without a type", { id: "3" }, false],
  ["a garage without cars", { id: "1", contentType: "garage_car", ownerId: "o", cars: [{}] }, false],
  ["a garage", { id: "1", contentType: "garage_car", ownerId: "o", cars: [{ id: "c" }] }, true],
  ["a hosted meet without a meet", { id: "1", contentType: "host_meet", meet: {} }, false],
  ["a shop post by a blocked member", { id: "1", contentType: "shop_post", actorUserId: "b" }, false],
  ["half a recap", { id: "1", contentType: "meet_recap", meet, photos: [] }, false],
  ["half a spotting", { id: "1", contentType: "spotting", car: {}, images: [], author: { id: "c" } }, false],
])("%s", (_, item, shown) => {
  expect(showable(flags, item as FeedItem)).toBe(shown);
});
