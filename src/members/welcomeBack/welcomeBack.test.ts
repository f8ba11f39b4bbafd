import {
  carOfferCopy,
  fullOnboardingOwed,
  parseWelcome,
  safeSitePath,
  welcomeSub,
  welcomeTitle,
} from "./welcomeBack.rules";

const left = (count: number) => ["home", "name", "photo", "follow"].map((key, n) => ({ key, done: n >= count }));
const whatsNew = [{ id: "a", title: "Club chats" }];

test.each([
  [["setup"], left(1), [], "Finish setting up", "1 thing left. Each one takes a tap."],
  [["home", "setup"], left(2), [], "Finish setting up", "2 things left. Each one takes a tap."],
  [["home"], left(1), [], "Where are you based?", /^Your city decides/],
  [["setup", "returning"], left(1), whatsNew, "Welcome back", /^A few things changed .* left to set up/],
  [["returning"], [], whatsNew, "Welcome back", /^Here is what changed/],
  [["returning"], left(3), [], "Welcome back", /^A few things are left/],
  [["returning"], [], [], "Welcome back", /^Good to see you/],
])("the welcome-back title and text fit the reasons %p", (reasons, setup, news, title, sub) => {
  const welcome = parseWelcome({ reasons, setup, whatsNew: news });
  expect(welcomeTitle(welcome)).toBe(title);
  expect(welcomeSub(welcome)).toMatch(sub);
});

test("a wrapped response is read, and unknown entries are left out", () => {
  const answer = {
    due: 1,
    reasons: ["setup", "party"],
    setup: [{ key: "photo", done: "yes" }, { key: "toString" }],
    whatsNew: [
      { id: 7, title: "A number" },
      { id: "a", title: " " },
      { id: "b", title: "Map", actionUrl: "//evil.example" },
    ],
    carOffer: true,
    carOfferAs: "driver",
  };
  const welcome = parseWelcome({ data: answer });
  expect(welcome).toEqual({
    due: false,
    reasons: ["setup"],
    setup: [{ key: "photo", done: false }],
    missing: ["photo"],
    whatsNew: [{ id: "b", title: "Map", body: null, actionUrl: null, actionLabel: null, publishedAt: null }],
    onboarded: false,
    fullOnboarding: null,
    carOffer: true,
    carOfferAs: "driver",
  });
  expect(carOfferCopy(welcome).label).toBe("Add your car to show as a Driver");
  expect(carOfferCopy(parseWelcome(null)).label).toBe("Got a car? Add it — or stay a Spotter");
});

test.each([
  ["/search?tab=people", true],
  ["//evil.example", false],
  ["/a b", false],
  ["/a\\b", false],
  ["https://zentrova.example/", false],
  [`/${"a".repeat(199)}`, true],
  [`/${"a".repeat(200)}`, false],
])("a path of the site is accepted or refused: %s", (path, safe) => {
  expect(safeSitePath(path)).toBe(safe ? path : null);
});

test.each([
  ["who joined on the day, as Toronto counts it", { createdAt: "2026-07-17T23:30:00Z" }, true],
  ["who joined the evening before", { createdAt: "2026-07-17T03:00:00Z" }, false],
  ["without a date", {}, true],
  ["who has been through", { onboardedAt: "2026-08-01T00:00:00Z" }, false],
  ["with a city", { city: "Toronto" }, false],
  ["with a blank city", { city: " " }, true],
  ["of a company", { accountType: "Organization" }, false],
  ["nobody", null, false],
])("whether onboarding is required for a member %s", (_, me, owed) => {
  expect(fullOnboardingOwed(me)).toBe(owed);
});
