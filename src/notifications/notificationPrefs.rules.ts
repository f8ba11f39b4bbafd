import { record } from "@/lib/read";

/** When false, the settings hide everything about push. */
export const PUSH_DELIVERY_ENABLED: boolean = true;

export type Channel = "email" | "push";

export type PrefRow = {
  key: string;
  label: string;
  sub: string;
  emailOnly?: true;
  pushOnly?: true;
  /** The key whose value applies while this row has none of its own. */
  inherits?: string;
};

export const NOTIFICATION_PREF_ROWS: readonly PrefRow[] = [
  {
    key: "community",
    label: "Weekly community digest",
    sub: "The Friday email: builds, journals, meets near you",
    emailOnly: true,
  },
  { key: "bookings", label: "Bookings & your car at a shop", sub: "Confirmations, drop-off requests, ready dates" },
  { key: "orders", label: "Order updates", sub: "Things you bought: shipping, tracking, delivery" },
  { key: "sales", label: "Sales & payouts", sub: "Things you sold: orders, payments, payouts" },
  { key: "messages", label: "Direct messages", sub: "Someone sends you a message" },
  { key: "comments", label: "Comments", sub: "Comments on your builds, posts, and listings" },
  { key: "mentions", label: "Mentions", sub: "Someone @mentions you" },
  { key: "follows", label: "New followers", sub: "Someone follows you" },
  { key: "likes", label: "Likes", sub: "Likes on your builds, posts, journal entries and cars" },
  { key: "offers", label: "Offers", sub: "Offers on your listings: received, accepted" },
  { key: "events", label: "Events", sub: "Meet invites, and updates for events you're attending or organizing" },
  { key: "eventReminders", label: "Event reminders", sub: "Reminders before events you RSVP'd to" },
  {
    key: "hostMeets",
    label: "Meets from people you follow",
    sub: "When a page or member you turned the bell on for posts a meet",
    pushOnly: true,
  },
  {
    key: "meetsNearby",
    label: "Meets near you",
    sub: "A new meet gets posted in your alert area (Location & meet alerts, below). Bursts arrive as one summary",
    pushOnly: true,
    inherits: "system",
  },
  {
    key: "meetsWeekend",
    label: "This weekend near you",
    sub: "Thursday evening: the meets on Fri–Sun in your alert area",
    pushOnly: true,
  },
  { key: "tickets", label: "Tickets", sub: "Ticket purchases and changes" },
  {
    key: "tips",
    label: "Tips & reminders",
    sub: "At most once a month: a meet or club near you, or something you haven’t set up yet",
    pushOnly: true,
    inherits: "system",
  },
  { key: "system", label: "Platform updates", sub: "Important Zentrova announcements" },
  { key: "security", label: "Security alerts", sub: "Sign-ins and account changes — keep this on" },
];

/** `prefs` holds one channel's values. A type without an entry is on. */
export function prefOn(prefs: unknown, { key, inherits }: Pick<PrefRow, "key" | "inherits">) {
  const own = record(prefs)[key];
  return (own === undefined && inherits ? record(prefs)[inherits] : own) !== false;
}
