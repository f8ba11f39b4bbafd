import { MEMBER_TYPE_LABELS } from "@/levels/memberTypes.rules";
import { filled, list, record, text } from "@/lib/read";
import { HOME_AREA_TITLE, HOME_AREA_WHY, isPersonal } from "../homeArea/homeArea.rules";

export const ONBOARDING_SINCE = "2026-07-17";
export const WELCOME_LATER = "Not now";
export const WELCOME_DONE = "Got it";
export const WHATS_NEW_HEADING = "What’s new";
export const SETUP_HEADING = "Left to set up";

/** `web` is a path of the site, `app` a route. The home city has neither, since it is set on this screen. */
export const SETUP_ITEMS = {
  home: {
    label: "Add your city",
    hint: "Meets, clubs and alerts near you. You can hide it on your profile.",
    web: null,
    app: null,
  },
  name: {
    label: "Add your name",
    hint: "So people at meets know who you are.",
    web: "/settings/profile",
    app: "/edit-profile",
  },
  photo: {
    label: "Add a profile photo",
    hint: "Faces and cars get followed back.",
    web: "/settings/profile",
    app: "/edit-profile",
  },
  follow: {
    label: "Follow a few people",
    hint: "Your feed fills up with their cars and meets.",
    web: "/search?tab=people",
    app: "/search?tab=people",
  },
} as const;

const { driver, spotter } = MEMBER_TYPE_LABELS;

export const CAR_OFFER = {
  label: `Got a car? Add it — or stay a ${spotter}`,
  hint: `${spotter}s are full members. A car just puts your ride on your profile.`,
  add: "Add my car",
  stay: `Stay a ${spotter}`,
  web: "/my-garage/create",
  app: "/addride",
};

export const DRIVER_CAR_OFFER = {
  ...CAR_OFFER,
  label: `Add your car to show as a ${driver}`,
  hint: `Your ${driver} badge appears the moment it's in your garage.`,
  stay: `No thanks — show me as a ${spotter}`,
};

type SetupKey = keyof typeof SETUP_ITEMS;
type Reason = "setup" | "returning" | "home";
type News = {
  id: string;
  title: string;
  body: string | null;
  actionUrl: string | null;
  actionLabel: string | null;
  publishedAt: string | null;
};
export type WelcomePayload = {
  due: boolean;
  reasons: Reason[];
  setup: { key: SetupKey; done: boolean }[];
  missing: SetupKey[];
  whatsNew: News[];
  onboarded: boolean;
  fullOnboarding: boolean | null;
  carOffer: boolean;
  carOfferAs: "driver" | null;
};

/** Returns a path of our own site, or null for any other link. */
export const safeSitePath = (value: unknown) => (/^\/(?!\/)[^\s<>"'\\]{0,199}$/.test(text(value)) ? text(value) : null);

const isReason = (value: unknown): value is Reason => ["setup", "returning", "home"].includes(text(value));
const isSetupKey = (value: unknown): value is SetupKey => Object.hasOwn(SETUP_ITEMS, text(value));

export function parseWelcome(body: unknown): WelcomePayload {
  const answer = record(record(body).data ?? body);
  const { due, reasons, onboarded, fullOnboarding, carOffer, carOfferAs } = answer;
  const setup = list(answer.setup, ({ key, done }) => (isSetupKey(key) ? { key, done: done === true } : null));
  return {
    due: due === true,
    reasons: Array.isArray(reasons) ? reasons.filter(isReason) : [],
    setup,
    missing: setup.filter(({ done }) => !done).map(({ key }) => key),
    whatsNew: list(answer.whatsNew, ({ id, title, body, actionUrl, actionLabel, publishedAt }) =>
      filled(id) && filled(title)
        ? {
            id: text(id),
            title: text(title),
            body: filled(body),
            actionUrl: safeSitePath(actionUrl),
            actionLabel: filled(actionLabel),
            publishedAt: filled(publishedAt),
          }
        : null,
    ),
    onboarded: onboarded === true,
    fullOnboarding: typeof fullOnboarding === "boolean" ? fullOnboarding : null,
    carOffer: carOffer === true,
    carOfferAs: carOfferAs === "driver" ? "driver" : null,
  };
}

export const mainReason = ({ reasons }: WelcomePayload): Reason =>
  (["returning", "setup"] as const).find((reason) => reasons.includes(reason)) ?? "home";

const TITLES = { returning: "Welcome back", setup: "Finish setting up", home: HOME_AREA_TITLE };

export const welcomeTitle = (welcome: WelcomePayload) => TITLES[mainReason(welcome)];

export function welcomeSub(welcome: WelcomePayload) {
  const left = welcome.missing.length;
  const news = welcome.whatsNew.length > 0;
  const reason = mainReason(welcome);
  if (reason === "home") return HOME_AREA_WHY;
  if (reason === "setup") return `${left} ${left === 1 ? "thing" : "things"} left. Each one takes a tap.`;
  if (news && left) return "A few things changed while you were out, and a few things are left to set up.";
  if (news) return "Here is what changed while you were out.";
  return left ? "A few things are left to set up." : "Good to see you again.";
}

export const setupRows = ({ missing }: WelcomePayload) => missing;
/** What is left to set up, without the home city, which has its own section. */
export const otherSetupRows = (welcome: WelcomePayload) => setupRows(welcome).filter((key) => key !== "home");
export const needsHome = ({ missing }: WelcomePayload) => missing.includes("home");
/** Whether the screen offers "GOT IT". It doesn't when the home city is the only thing asked for. */
export const canFinish = (welcome: WelcomePayload) =>
  !needsHome(welcome) || welcome.reasons.some((reason) => reason !== "home") || otherSetupRows(welcome).length > 0;

/** The payload after the member's city was saved. */
export const withHome = (welcome: WelcomePayload): WelcomePayload => ({
  ...welcome,
  setup: welcome.setup.map((item) => (item.key === "home" ? { ...item, done: true } : item)),
  missing: otherSetupRows(welcome),
});

export const carOfferCopy = ({ carOfferAs }: WelcomePayload) =>
  carOfferAs === "driver" ? DRIVER_CAR_OFFER : CAR_OFFER;

function torontoDay(time: number) {
  const parts = new Intl.DateTimeFormat("en-US", {
    timeZone: "America/Toronto",
    year: "numeric",
    month: "2-digit",
    day: "2-digit",
  }).formatToParts(time);
  return ["year", "month", "day"].map((type) => parts.find((part) => part.type === type)?.value).join("-");
}

/** Whether the member must complete onboarding. Members who joined before it existed don't. */
export function fullOnboardingOwed(me: unknown) {
  if (!me || typeof me !== "object" || Array.isArray(me)) return false;
  const { onboardedAt, createdAt, homeLocation, city } = record(me);
  if (onboardedAt || !isPersonal(me)) return false;
  const joinedAt = Date.parse(text(createdAt));
  if (!Number.isNaN(joinedAt) && torontoDay(joinedAt) < ONBOARDING_SINCE) return false;
  return !filled(record(homeLocation).label) && !filled(city);
}
