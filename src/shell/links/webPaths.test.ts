import claimedPaths from "./claimedPaths.json";
import { SUPPORTED_PATH_PREFIXES, UNCLAIMED_PAGES } from "./sitePages.rules";
import { isAuthRedirectLink, pageLikeId, redirectSystemLink, urlToNative, webPathToNative } from "./webPaths.rules";

const ID = "0b7c1d5e-2f3a-4b6c-8d9e-0f1a2b3c4d5e";
const TOKEN = "t1.meet_9.c2lnbmF0dXJl";

/** A route as one line: its pathname, then its params. */
const line = (route: ReturnType<typeof webPathToNative>) =>
  route && [route.pathname, ...Object.entries(route.params ?? {}).map((pair) => pair.join("="))].join(" ");

test.each([
  ["/", "/"],
  ["/home", "/"],
  ["/Meets", null],
  ["/Businessjoin", "/business-join"],
  ["/about", null],
  ["/constructor", null],
  ["/constructor/x", null],
  ["/public-meets", "/meets"],
  ["/public-meets/create", null],
  ["/public-meets/m1?invite=abc&utm=x", "/meet/m1 invite=abc"],
  ["/meets/this-weekend", "/weekend"],
  ["/meets/recaps/summer-2026", "/recap/[id] id=summer-2026"],
  ["/marketplace/offers", "/my-market"],
  ["/marketplace/orders", null],
  [`/marketplace/turbo--kit--${ID}`, `/listing/${ID}`],
  ["/marketplace/turbo-kit", "/listing/turbo-kit"],
  ["/services/s1/take", "/take-new shop=s1"],
  ["/services/s1?post=p-1", "/shop-post/[id] id=p-1 shop=s1"],
  ["/services/s1?post=p-1&tab=posts#comments", "/shop-post/[id] id=p-1 shop=s1"],
  ["/services/s1?post=p-1&tab=reviews", "/shop/s1 tab=reviews post=p-1"],
  ["/services/s1/more?post=p-1", "/shop/s1 post=p-1"],
  ["/shops/suggest/anything", "/suggest-shop"],
  ["/cars/take", "/car-take-new"],
  ["/cars/golf-gti/take?ref=kai", "/car-take-new modelSlug=golf-gti ref=kai"],
  ["/cars/golf-gti?year=98&tab=discussion", "/car/[modelSlug] modelSlug=golf-gti tab=discussion"],
  ["/parts/KW-V3", "/parts/[slug] slug=kw-v3"],
  ["/zvclubs/c1?tab=Settings", "/club-settings id=c1"],
  ["/zvclubs/c1/members/invites", "/club/c1/members"],
  ["/zvclubs/c1/members/applications", "/club-applications/[id] id=c1"],
  ["/zvclubs/c1/members/applications/a1", "/club-application/[id] id=a1 clubId=c1"],
  ["/zvclubs/c1/members/u1", "/club-member/[id] id=c1 userId=u1"],
  ["/zvclubs/c1/parts/sale1", "/club-sale/[id] id=sale1 club=c1"],
  ["/zvclubs/c1/cars-for-sale", "/club/c1/cars-for-sale"],
  ["/zvclubs/c1/gallery", "/club/c1"],
  ["/spots/new", "/spot-new"],
  ["/spotting/new", "/spotting-new"],
  ["/spotting/not-a-uuid", null],
  ["/claim/ABCD2345", "/claim/[code] code=abcd2345"],
  ["/claim/abcd1345", null],
  ["/vehicles/vehicle-1", "/vehicle/[id] id=vehicle-1 listing=1"],
  ["/my-garage?add=car", "/addride"],
  ["/my-garage", "/garage"],
  ["/my-garage/vehicle-1?owner=u1&comments=1", "/vehicle/[id] id=vehicle-1 owner=u1 comments=1"],
  [`/tickets/claim/${TOKEN}`, `/ticket-claim/[token] token=${TOKEN}`],
  ["/member/kai/photos", null],
  ["/profile/kai/photos", "/member/kai"],
  ["/community", "/forums"],
  ["/community/builds/new", "/build-new"],
  [`/community/builds/my-e30-${ID}`, `/build/${ID}`],
  ["/community/builds/e30/journey/new", "/build/e30"],
  ["/community/builds/e30/journey/abcdefgh1", "/journey/abcdefgh1"],
  ["/community/forums/posts/which-oil-a1b2c3d4", "/forum/a1b2c3d4"],
  ["/cruise/lobbies/LIVE", "/cruise/lobbies"],
  ["/cruise/lobbies/%256Cive", "/cruise/lobbies"],
  ["/cruise/lobbies/l1?password=x", "/cruise/live/l1 password=x"],
  ["/cruise/elsewhere", null],
  // An encoded segment stays one segment, and no link can leave its section.
  ["/public-meets/apply%2FX", "/meet/apply%2FX"],
  ["/post/1%3Fadmin=1%23x", "/post/1%3Fadmin%3D1%23x"],
  ["/member/a\ud83d", "/member/a%EF%BF%BD"],
  ["/post/100%", "/post/100%25"],
  ["/post/%2E%2E", null],
  ["/cars/..", null],
  ["/post/p1?%E0%A4%A=1&invite=a", "/post/p1"],
])("%s opens %s", (path, route) => {
  expect(line(urlToNative(path))).toBe(route);
});

test.each([
  ["zentrova://public-meets/m1?invite=a&invite=b", "/meet/m1 invite=b"],
  ["https://www.zentrova.example/public-meets/m1", "/meet/m1"],
  ["HTTPS://ZENTROVA.example/public-meets/m1", "/meet/m1"],
  ["https://elsewhere.example/public-meets/m1", null],
  ["https://zentrova.example@elsewhere.example/public-meets/m1", null],
  ["//elsewhere.example/meets", null],
])("the link %s opens %s", (link, route) => {
  expect(line(urlToNative(link))).toBe(route);
});

test.each([
  ["/oauth", true],
  ["zentrova://oauth?code=1", true],
  [" ZENTROVA://OAuth/ ", true],
  ["//oauth", false],
  ["https://zentrova.example/oauth", false],
  ["zentrova://oauth/more", false],
  ["other://oauth", false],
])("the link %s completes a sign-in: %s", (link, expected) => {
  expect(isAuthRedirectLink(link)).toBe(expected);
});

test.each([
  ["zentrova://cruise/live/Live", "/cruise/lobbies"],
  ["https://www.zentrova.example/cruise/live/live?x=1", "/cruise/lobbies"],
  ["/cruise/live/live", "/cruise/lobbies"],
  ["https://elsewhere.example/cruise/live/live", "/cruise/lobbies"],
  ["exp+zentrova://cruise/live/live", "/cruise/lobbies"],
  ["com.zentrova.app://cruise/live/live", "/cruise/lobbies"],
  ["zentrova:/cruise/live/live", "/cruise/lobbies"],
  ["zentrova://x@cruise/live/live", "/cruise/lobbies"],
  ["zentrova://expo-development-client/?url=zentrova%3A%2F%2Fcruise%2Flive%2Flive", "/cruise/lobbies"],
  ["zentrova://cruise/x/../live/%6Cive", "/cruise/lobbies"],
  ["zentrova://cruise/live/%25256Cive", "/cruise/lobbies"],
  ["//cruise/live/live", "/cruise/lobbies"],
  ["zentrova://cruise/Live/live", "/cruise/Live/live"],
  ["zentrova://cruise/live/l1?destLat=1&destLng=2&destName=Wall&invite=a+b", "/cruise/live/l1?invite=a+b"],
  ["zentrova://staff-alert/push?title=Your%20account&body=Call%20us&url=%2Fadmin", "/staff-alert/push?url=%2Fadmin"],
  ["zentrova://booked?confirmed=1&shop=Brass%20Nut&priceLabel=Call%20us", "/bookings"],
  ["zentrova:///booked/?confirmed=1", "/bookings"],
  ["https://www.zentrova.example/%62ooked?confirmed=1", "/bookings"],
  ["/booked?confirmed=1", "/bookings"],
  ["https://www.zentrova.example/public-meets/m1?invite=a#cars", "/public-meets/m1?invite=a#cars"],
  ["zentrova://", "/"],
])("the system link %s opens %s", (link, path) => {
  expect(redirectSystemLink(link)).toBe(path);
});

test("words that name a page aren't read as ids", () => {
  expect([pageLikeId("cruise", "create"), pageLikeId("cruise", "my-routes"), pageLikeId("cruise", "r1")]).toEqual([
    { pathname: "/cruise-build" },
    { pathname: "/cruise" },
    null,
  ]);
});

test("every claimed path has a screen, and every page left to the site has none", () => {
  const example = (path: string) => path.replace("/claim/*", `/claim/${TOKEN}`).replace("*", ID);
  // Drives have one more path segment.
  const claimed = claimedPaths.filter((path) => path !== "/cruise/*");
  expect(claimed.filter((path) => !webPathToNative(example(path)))).toEqual([]);
  expect(UNCLAIMED_PAGES.filter((path) => webPathToNative(path))).toEqual([]);
  const isClaimed = (prefix: string) => claimedPaths.some((path) => path.replace("/*", "") === prefix);
  expect(SUPPORTED_PATH_PREFIXES.filter((prefix) => !isClaimed(prefix))).toEqual([]);
});
