import { memberChoices, useChoice, useChoices } from "@/lib/choices";
import type { ActionSignal } from "@/lib/deadline";
import { record } from "@/lib/read";
import { followMember, setMeetAlerts, unfollowMember } from "@/services/users/follows";
import { type BellStep, type FollowState, followErrorOutcome, NOT_FOLLOWING } from "./follow.rules";

/** Whom the member has followed or unfollowed, for all rows and pages of the app. */
export const followChoices = memberChoices<FollowState>();

/** Whether the member follows someone. `loaded` is what the row's own response says, used until the member changes it. */
export function useFollow(id: string, loaded: boolean) {
  const { value, busy } = useChoice(followChoices, id);
  return { following: value?.following ?? loaded, busy };
}

/** The follow states of many members, for screens that count them. */
export function useFollows() {
  const all = useChoices(followChoices);
  return (id: string, loaded: boolean) => all.get(id)?.value.following ?? loaded;
}

export async function sendFollowStep(step: BellStep, id: string, signal?: ActionSignal): Promise<unknown> {
  if (step === "bell-on" || step === "bell-off") return setMeetAlerts(id, step === "bell-on", signal);
  try {
    return await (step === "follow" ? followMember(id, signal) : unfollowMember(id, signal));
  } catch (error) {
    // After a lost response, the service may refuse what it has already done.
    if (followErrorOutcome(step, record(error).message) === null) throw error;
  }
}

/**
 * Follows or unfollows a member, which shows at once. Resolves to whether it was done; a failure undoes it and is
 * rethrown, unless the account has changed. Presses during a running request are ignored.
 */
export const pressFollow = (id: string, on: boolean) =>
  followChoices.change(id, { ...NOT_FOLLOWING, following: on }, async () => {
    await sendFollowStep(on ? "follow" : "unfollow", id);
    return { ...NOT_FOLLOWING, following: on };
  });
