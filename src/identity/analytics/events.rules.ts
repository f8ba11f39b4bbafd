/**
 * All events that the app sends, with the names of their properties. Properties hold only ids, counts, flags, ranges
 * and reasons.
 */
export const ANALYTICS_EVENTS = {
  signup_started: ["method"],
  signup_code_sent: ["resend"],
  signup_code_failed: ["reason"],
  signup_failed: ["method", "reason"],
  signup_abandoned: ["method", "stage"],
  signup_completed: ["method"],
  signed_up: ["method"],

  onboarding_step_viewed: ["step", "index"],
  onboarding_step_completed: ["step", "seconds_on_step"],
  onboarding_step_skipped: ["step", "seconds_on_step"],
  onboarding_skip_all: ["from_step"],
  onboarding_error: ["step", "reason"],
  onboarding_completed: [],
  onboarding_resumed: [],
  home_area_set: ["precision"],

  welcome_shown: ["reason", "items", "news", "car_offer"],
  welcome_snoozed: ["reason"],
  welcome_dismissed: ["reason"],
  welcome_item_tapped: ["item"],

  session_start: ["trigger"],
  app_open: ["cold"],
  screen_view: ["route"],
  notification_opened: ["type", "source"],

  meets_list_viewed: ["view"],
  meets_filter_used: ["filter", "value"],
  meets_sort_used: ["sort"],
  meet_viewed: ["meet_id", "source"],
  meet_rsvp: ["meet_id", "pass"],
  meet_car_chosen: ["meet_id"],
  meet_shared: ["meet_id", "channel"],

  followed: ["target"],
  post_created: ["kind"],
  comment_created: ["on"],
  liked: ["on"],
  message_sent: ["thread_kind"],
  club_joined: ["club_id", "mode"],
  club_left: ["club_id", "reason"],
  search_performed: ["surface", "results"],

  vehicle_added: ["make", "model", "year"],
  build_posted: ["has_photos", "mod_count"],
  part_viewed: ["part_id"],

  marketplace_viewed: ["surface"],
  listing_created: ["kind", "category", "price_band"],
  listing_viewed: ["listing_id", "kind", "price_band"],
  offer_made: ["listing_id", "offer_band"],
  checkout_started: ["kind", "item_count", "cart_value_band"],
  purchase_completed: ["order_id", "kind", "value_band"],
  group_buy_joined: [],
  shop_viewed: ["shop_id"],
  booking_requested: ["shop_id", "service_category"],
} as const;

export type EventName = keyof typeof ANALYTICS_EVENTS;

export type EventProps<Name extends EventName> = {
  [Key in (typeof ANALYTICS_EVENTS)[Name][number]]?: string | number | boolean | null;
};

/** The events of signing up, which are the only ones sent without an account. */
export const APP_ANON_EVENTS: readonly string[] = [
  "signup_started",
  "signup_code_sent",
  "signup_code_failed",
  "signup_failed",
  "signup_abandoned",
  "signup_completed",
] satisfies EventName[];
