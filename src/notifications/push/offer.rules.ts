export type Permission = { granted: boolean; canAskAgain: boolean };

/** Whether notifications can only be allowed in the system's settings. */
export const notifsBlocked = (permission?: Permission | null) =>
  !!permission && !permission.granted && !permission.canAskAgain;

export const primingMode = (permission?: Permission | null) => (notifsBlocked(permission) ? "open-settings" : "ask");

export const PUSH_ON_TOAST = "Notifications on — only the good ones";

export const ONBOARDING_ROUTE = "/onboarding";
export const PRIMING_ROUTE = "/push-priming";

/** Routes on which notifications aren't offered. */
export const OFFER_HOLD_ROUTES = [
  ONBOARDING_ROUTE,
  PRIMING_ROUTE,
  "/welcome",
  "/login",
  "/signup",
  "/forgot",
  "/update-required",
  "/home-area",
  "/welcome-back",
];

export const isOfferHoldRoute = (path?: string | null) =>
  OFFER_HOLD_ROUTES.some((route) => path === route || path?.startsWith(`${route}/`));

export const leftHoldRoute = (before: string, now: string) => isOfferHoldRoute(before) && !isOfferHoldRoute(now);

export const leftOnboarding = (before: string, now: string) => before === ONBOARDING_ROUTE && now !== ONBOARDING_ROUTE;

type Moment = { pathname: string; onboardingOwed: boolean; onboardingClosed: boolean; offeredThisSession: boolean };

export function pushOfferStep({ pathname, onboardingOwed, onboardingClosed, offeredThisSession }: Moment) {
  const wait = offeredThisSession || isOfferHoldRoute(pathname) || (onboardingOwed && !onboardingClosed);
  return wait ? "wait" : "offer";
}

/** Also true when the system won't show its prompt again: the offer then leads to the system's settings. */
export const offerAllowed = ({ signedIn, granted, offered }: Permission & { signedIn: boolean; offered: boolean }) =>
  signedIn && !granted && !offered;
