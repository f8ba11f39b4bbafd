/** Words at the place of an id that are names of the site's pages. */
const RESERVED = new Map([
  ["marketplace", ["auctions", "bundle", "create-listing", "edit-listing", "orders", "sweepstakes", "page-v2"]],
  ["services", ["business-profile-application", "vendor-application"]],
  ["public-meets", ["create"]],
  ["zvclubs", ["apply", "create"]],
  ["my-garage", ["bind-to-build", "create"]],
  ["spots", ["new"]],
  ["spotting", ["new"]],
  ["shops", ["suggest", "take"]],
  ["cars", ["take"]],
]);

export const isReserved = (section: string, word: string) => !!RESERVED.get(section)?.includes(word.toLowerCase());

export const CLUB_PAGES = ["events", "members", "about", "parts", "cars-for-sale"];

/** The screens for the sections' own paths. */
export const LANDING = new Map([
  ["marketplace", "/market"],
  ["services", "/shops"],
  ["shops", "/shops"],
  ["cars", "/cars"],
  ["public-meets", "/meets"],
  ["zvclubs", "/clubs"],
  ["spots", "/spots"],
  ["spotting", "/spotting"],
  ["cruise", "/cruise"],
  ["messages", "/messages"],
  ["search", "/search"],
  ["settings", "/settings"],
  ["notifications", "/notifs"],
  ["my-tickets", "/tickets"],
  ["tickets", "/tickets"],
  ["my-garage", "/garage"],
  ["my-marketplace", "/my-market"],
  ["my-calendar", "/calendar"],
  ["my-service-jobs", "/my-jobs"],
  ["my-feelers", "/feelers"],
  ["service-board", "/service-board"],
  ["feelers", "/feelers"],
  ["referrals", "/referrals"],
  ["login", "/login"],
  ["signup", "/signup"],
  ["cart", "/cart"],
  ["sell", "/sell"],
  ["orders", "/orders"],
  ["bookings", "/bookings"],
  ["Businessjoin", "/business-join"],
  ["meets", "/meets"],
  ["events", "/meets"],
  ["clubs", "/clubs"],
  ["builds", "/builds"],
  ["forums", "/forums"],
  ["garage", "/garage"],
  ["parts", "/market"],
  ["home", "/"],
  ["community", "/forums"],
]);

/**
 * Prefixes of the paths that the app opens. The paths themselves are in claimedPaths.json, which the build uses too.
 */
export const SUPPORTED_PATH_PREFIXES = [
  "/public-meets",
  "/meets/this-weekend",
  "/marketplace",
  "/community/builds",
  "/community/forums/posts",
  "/services",
  "/shops",
  "/cars",
  "/parts",
  "/cruise",
  "/zvclubs",
  "/spots",
  "/spotting",
  "/vehicles",
  "/post",
  "/member",
  "/messages",
  "/my-tickets",
  "/tickets/claim",
  "/my-garage",
  "/search",
  "/settings",
  "/notifications",
];

/** Pages under these prefixes that only the web site has. */
export const UNCLAIMED_PAGES = ["marketplace", "services", "public-meets", "zvclubs", "my-garage"].flatMap((section) =>
  (RESERVED.get(section) ?? []).map((word) => `/${section}/${word}`),
);
