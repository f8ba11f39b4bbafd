import { type Raw, record, text } from "@/lib/read";
import { homeOfMe } from "@/ui/places/homeLocation.rules";

export const HOME_AREA_REQUIRED = "HOME_AREA_REQUIRED";
export const HOME_AREA_TITLE = "Where are you based?";
export const HOME_AREA_WHY =
  "Your city decides which meets, clubs and alerts reach you. Without it we can’t show you anything near you.";
export const HIDE_CITY_LABEL = "Hide my city on my profile";
export const HIDE_CITY_HINT_ON = "Hidden from your profile. We still use it for meets, alerts and your feed.";
export const HIDE_CITY_HINT_OFF =
  "Shown on your profile. Switch on to keep it private — we still use it for meets near you.";
export const HOME_AREA_LATER = "Not now";
export const HOME_PROMPT_RETURN_DAYS = 3;
export const HOME_PROMPT_DEFERRED_KEY = "homeAreaPromptDeferredAt";

const DAY_MS = 24 * 3_600_000;

export const needsHomeArea = (me: unknown) => !homeOfMe(me).label;

export const cityHidden = (me: unknown) => record(record(me).privacy).showLocation === false;
export const hideCityUpdate = (hide: boolean) => ({ privacy: { showLocation: !hide } });

/** Whether a service refused because the member has no home area yet. */
export function isHomeAreaRequired(error: unknown) {
  const { code, message } = (error ?? {}) as Raw;
  return code === HOME_AREA_REQUIRED || text(message, text(error)).includes(HOME_AREA_REQUIRED);
}

export const homePromptDeferUpdate = (at = new Date().toISOString()) => ({
  preferences: { [HOME_PROMPT_DEFERRED_KEY]: at },
});

export function homePromptDeferredAt(me: unknown) {
  const at = Date.parse(text(record(record(me).preferences)[HOME_PROMPT_DEFERRED_KEY]));
  return Number.isNaN(at) ? null : at;
}

/** False for companies and organizers' pages, which have neither a home area nor onboarding. */
export function isPersonal(me: unknown) {
  const { accountType, profileKind } = record(me);
  return !["organization", "business"].includes(text(accountType).toLowerCase()) && profileKind !== "organizer";
}

type Moment = { me: unknown; deferred?: boolean; onboarding?: boolean; now?: number };

export function homePromptDue({ me, deferred, onboarding, now = Date.now() }: Moment) {
  const { id, accountStatus } = record(me);
  if (!id || deferred || onboarding || !isPersonal(me)) return false;
  if (text(accountStatus, "active") !== "active") return false;

  const deferredAt = homePromptDeferredAt(me);
  const recently = deferredAt !== null && now - deferredAt < HOME_PROMPT_RETURN_DAYS * DAY_MS;
  return !recently && needsHomeArea(me);
}
