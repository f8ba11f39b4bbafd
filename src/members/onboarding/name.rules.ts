import { parseMemberTypeSetting } from "@/levels/memberTypes.rules";
import { type Raw, text } from "@/lib/read";

/** Why a member joins, and the screen that opens for them after the last step. */
export const INTENT_CHOICES = [
  { value: "has-car", label: "I’ve got a car", blurb: "Park it, post it, get takes", landing: "/garage" },
  { value: "looking", label: "Looking for my next one", blurb: "Owner takes, by model year", landing: "/cars" },
  {
    value: "just-browsing",
    label: "Here for the builds and events",
    blurb: "Meets, cruises, tickets",
    landing: "/(tabs)/meets",
  },
] as const;

export type Intent = (typeof INTENT_CHOICES)[number]["value"];
export type TypeChoice = "driver" | "spotter";

const choiceOf = (intent: unknown) => INTENT_CHOICES.find(({ value }) => value === intent);

export const landingOf = (intent: Intent | null) => choiceOf(intent)?.landing;
export const storedIntent = (me: Raw) => choiceOf(me.onboardingIntent)?.value ?? null;

/** The type that the member picked, which can differ from the type shown. */
export function storedType(me: Raw): TypeChoice | null {
  const preference = parseMemberTypeSetting(me.memberTypeSetting)?.preference;
  return preference === "driver" || preference === "spotter" ? preference : null;
}

type Answers = { name: string; intent: Intent | null; type: TypeChoice | null };

/** The fields that differ from the profile. Clearing the name or the type changes nothing. */
export function nameChanges(me: Raw, { name, intent, type }: Answers) {
  const displayName = name.trim();
  return {
    ...(displayName && displayName !== text(me.displayName) && { displayName }),
    ...(intent !== storedIntent(me) && { onboardingIntent: intent }),
    ...(type && type !== storedType(me) && { memberTypePreference: type }),
  };
}

/** The changes in the form in which the profile returns them. */
export function savedName({ memberTypePreference: type, ...changes }: ReturnType<typeof nameChanges>) {
  const memberTypeSetting = { preference: type, memberType: type, automatic: null, chosen: true, isBrand: false };
  return { ...changes, ...(type && { memberTypeSetting }) };
}
