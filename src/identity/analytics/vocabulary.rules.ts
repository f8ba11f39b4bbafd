const INTERACTION_TARGETS: Record<string, string> = {
  post: "post",
  shop_post: "post",
  meet_recap: "post",
  spotting: "post",
  build: "build",
  forum: "forum",
  forum_post: "forum",
  forum_thread: "forum",
  journey: "journey",
  journey_entry: "journey",
  meet: "meet",
  club: "club",
  club_post: "club",
  take: "take",
  car_take: "take",
  spot: "spot",
  listing: "listing",
  comment: "comment",
};

/** What a like or comment was on, as events name it. */
export const interactionTargetOf = (contentType: string) =>
  Object.hasOwn(INTERACTION_TARGETS, contentType) ? INTERACTION_TARGETS[contentType] : "other";
