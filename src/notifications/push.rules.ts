/** While one of these shows, nobody is asked about notifications. */
export const OFFER_HOLD_ROUTES = [
  "/onboarding",
  "/push-priming",
  "/welcome",
  "/login",
  "/signup",
  "/forgot",
  "/update-required",
  "/home-area",
  "/welcome-back",
];

const onHoldRoute = (path: string) => OFFER_HOLD_ROUTES.some((route) => path === route || path.startsWith(`${route}/`));

export const leftHoldRoute = (before: string, now: string) => onHoldRoute(before) && !onHoldRoute(now);

export const leftOnboarding = (before: string, now: string) => before === "/onboarding" && now !== "/onboarding";

type Moment = { pathname: string; onboardingOwed: boolean; onboardingClosed: boolean; offeredThisSession: boolean };

export function pushOfferStep({ pathname, onboardingOwed, onboardingClosed, offeredThisSession }: Moment) {
  const wait = offeredThisSession || onHoldRoute(pathname) || (onboardingOwed && !onboardingClosed);
  return wait ? "wait" : "offer";
}
