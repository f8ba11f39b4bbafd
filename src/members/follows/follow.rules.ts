import { type Raw, record, text } from "@/lib/read";

/** Whether the viewer follows a member, and gets alerts for their meets. Alerts require a follow. */
export type FollowState = { following: boolean; notifyMeets: boolean };

export type BellStep = "follow" | "unfollow" | "bell-on" | "bell-off";

export const NOT_FOLLOWING: FollowState = { following: false, notifyMeets: false };

export function parseFollowState(answer: unknown): FollowState {
  const body = record(answer);
  const fields = body.data && typeof body.data === "object" ? (body.data as Raw) : body;
  const following = fields.isFollowing === true || fields.following === true;
  return { following, notifyMeets: following && fields.notifyMeets === true };
}

/** The requests that one tap on the bell sends. */
export function bellSteps({ following, notifyMeets }: FollowState): BellStep[] {
  if (notifyMeets) return ["bell-off"];
  return following ? ["bell-on"] : ["follow", "bell-on"];
}

export function afterStep(state: FollowState, step: BellStep): FollowState {
  switch (step) {
    case "follow":
      return { following: true, notifyMeets: false };
    case "unfollow":
      return NOT_FOLLOWING;
    case "bell-on":
      return { following: true, notifyMeets: true };
    case "bell-off":
      return { ...state, notifyMeets: false };
  }
}

export const bellToast = (on: boolean, name: string) =>
  on ? `You'll be notified when ${name.trim() || "they"} posts a meet` : "Meet alerts off";

export function bellLabel({ notifyMeets }: FollowState, name: string) {
  const who = name.trim() || "them";
  return notifyMeets ? `Meet alerts on for ${who}. Turn off` : `Notify me when ${who} posts a meet`;
}

export const bellIcon = ({ notifyMeets }: FollowState) => (notifyMeets ? "notifications" : "notifications-outline");

/** The follow state implied by a refusal such as "already following". Null for a real failure. */
export function followErrorOutcome(action: "follow" | "unfollow", message: unknown) {
  if (action === "follow") return /already following/i.test(text(message)) ? true : null;
  return /not found|not following/i.test(text(message)) ? false : null;
}
