import { trimmed } from "@/lib/read";

const EXACT = {
  like: ["heart", "red"],
  comment: ["chatbubble-ellipses-outline", "orange"],
  mention: ["at-outline", "orange"],
  follow: ["person-add-outline", "green"],
  message: ["chatbubble-outline", "blue"],
  messages: ["chatbubble-outline", "blue"],
  message_reaction: ["heart-outline", "orange"],
  meet_nearby: ["map-outline", "orange"],
  meets_weekend: ["calendar-outline", "orange"],
  meet_invite: ["mail-unread-outline", "orange"],
  meet_invite_accepted: ["checkmark-done-outline", "green"],
  meet_join_request: ["person-add-outline", "orange"],
  meet_join_approved: ["checkmark-done-outline", "green"],
  followed_host_meet: ["calendar-number-outline", "orange"],
  meet_changed: ["create-outline", "orange"],
  meet_cancelled: ["close-circle-outline", "red"],
  meet_recap_tag: ["images-outline", "orange"],
  event: ["ticket-outline", "orange"],
  event_update: ["ticket-outline", "orange"],
  event_reminder: ["alarm-outline", "amber"],
  ticket_purchase: ["ticket-outline", "green"],
  ticket_purchased: ["ticket-outline", "green"],
  ticket_refund: ["ticket-outline", "red"],
  booking_requested: ["calendar-outline", "orange"],
  booking_confirmed: ["calendar-outline", "green"],
  booking_completed: ["checkmark-done-circle-outline", "green"],
  booking_cancelled: ["calendar-clear-outline", "red"],
  estimate_sent: ["receipt-outline", "amber"],
  estimate_approved: ["checkmark-circle-outline", "green"],
  estimate_declined: ["close-circle-outline", "red"],
  dropoff_requested: ["car-outline", "orange"],
  dropoff_accepted: ["car-outline", "green"],
  dropoff_declined: ["car-outline", "red"],
  dropoff_ready: ["key-outline", "green"],
  dropoff_collected: ["flag-outline", "subtle"],
  job_update: ["construct-outline", "orange"],
  job_eta_set: ["time-outline", "blue"],
  job_eta_changed: ["time-outline", "amber"],
  service_due: ["build-outline", "amber"],
  offer_received: ["pricetag-outline", "orange"],
  offer_sent: ["pricetag-outline", "orange"],
  offer_updated: ["pricetag-outline", "orange"],
  offer_countered: ["swap-horizontal-outline", "amber"],
  offer_accepted: ["pricetag-outline", "green"],
  offer_auto_accepted: ["pricetag-outline", "green"],
  offer_rejected: ["pricetag-outline", "red"],
  offer_withdrawn: ["pricetag-outline", "subtle"],
  purchase: ["cart-outline", "green"],
  sale: ["cash-outline", "green"],
  order_confirmed: ["cube-outline", "green"],
  order_shipped: ["airplane-outline", "blue"],
  order_delivered: ["cube-outline", "green"],
  order_refunded: ["cube-outline", "red"],
  order_update: ["cube-outline", "orange"],
  club: ["people-outline", "orange"],
  club_application: ["document-text-outline", "orange"],
  club_application_approved: ["checkmark-circle-outline", "green"],
  club_application_rejected: ["close-circle-outline", "red"],
  club_membership_active: ["people-outline", "green"],
  club_membership_cancelled: ["people-outline", "subtle"],
  club_member_joined: ["person-add-outline", "green"],
  club_invite: ["mail-unread-outline", "orange"],
  club_invite_accepted: ["checkmark-done-outline", "green"],
  club_role_changed: ["ribbon-outline", "orange"],
  club_member_removed: ["person-remove-outline", "red"],
  club_listing_removed: ["pricetag-outline", "red"],
  club_payment_failed: ["card-outline", "red"],
  club_membership_payment_failed: ["card-outline", "red"],
  club_event_cancelled: ["calendar-clear-outline", "red"],
  club_event_ticket_sold: ["ticket-outline", "green"],
  club_event_ticket_confirmed: ["ticket-outline", "green"],
  club_achievement_unlocked: ["trophy-outline", "amber"],
  achievement: ["trophy-outline", "amber"],
  spot_photo_added: ["camera-outline", "orange"],
  spotting_claimed: ["scan-outline", "orange"],
  shop_take_response: ["storefront-outline", "orange"],
  nudge_add_car: ["car-sport-outline", "orange"],
  nudge_meet: ["map-outline", "orange"],
  nudge_post_build: ["construct-outline", "orange"],
  nudge_club: ["people-outline", "orange"],
  system: ["information-circle-outline", "subtle"],
  security: ["shield-checkmark-outline", "red"],
  staff_alert: ["alert-circle-outline", "red"],
} as const;

/** Used for types that the table lacks, by their first word: "booking_moved" looks like "booking". */
const FAMILIES = {
  meet: ["map-outline", "orange"],
  event: ["ticket-outline", "orange"],
  ticket: ["ticket-outline", "orange"],
  booking: ["calendar-outline", "orange"],
  estimate: ["receipt-outline", "amber"],
  dropoff: ["car-outline", "orange"],
  job: ["construct-outline", "orange"],
  service: ["build-outline", "amber"],
  offer: ["pricetag-outline", "orange"],
  order: ["cube-outline", "orange"],
  club: ["people-outline", "orange"],
  spot: ["camera-outline", "orange"],
  shop: ["storefront-outline", "orange"],
  message: ["chatbubble-outline", "blue"],
  comment: ["chatbubble-ellipses-outline", "orange"],
  like: ["heart", "red"],
  follow: ["person-add-outline", "green"],
  cruise: ["navigate-outline", "orange"],
} as const;

const FALLBACK = ["notifications-outline", "subtle"] as const;

/** @public */
export const KNOWN_NOTIFICATION_TYPES = Object.keys(EXACT);

const entryOf = <Table extends object>(table: Table, key: string) =>
  Object.hasOwn(table, key) ? table[key as keyof Table] : null;

export function notifVisual(type: unknown) {
  const key = trimmed(type).toLowerCase();
  const [family = ""] = key.split(/[_-]/, 1);
  const [icon, tone] = entryOf(EXACT, key) ?? entryOf(FAMILIES, family) ?? FALLBACK;
  return { icon, tone };
}

/** @public */
export type NotificationVisual = ReturnType<typeof notifVisual>;
