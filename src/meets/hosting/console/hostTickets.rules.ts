import { type EventTicket, ticketMoney } from "@/meets/tickets/tickets.rules";

type Day = { id: string; date: string };

function refundObstacle({ status, cancelRefundState, isRedeemed, redeemedAt, transferredAt, price = 0 }: EventTicket) {
  if (status === "refunded") return "Refunded";
  if (cancelRefundState === "pending" || cancelRefundState === "failed") {
    return "Part of the meet's cancel refunds — retry those from the cancel card";
  }
  if (status === "revoked") return "Revoked";
  // Checks `redeemedAt` too: a pass that was used yesterday is valid again today, but can't be refunded.
  if (isRedeemed || redeemedAt) return "Checked in — a used ticket can’t be refunded";
  if (transferredAt) return "Transferred — the money belongs to whoever paid; settle that one with them directly";
  return price > 0 ? null : "Free ticket — nothing to refund";
}

export function refundCheck(ticket: EventTicket): { ok: true; amount: number } | { ok: false; reason: string } {
  const reason = refundObstacle(ticket);
  return reason ? { ok: false, reason } : { ok: true, amount: Math.round((ticket.price ?? 0) * 100) / 100 };
}

export function refundConfirm({ holderName, ticketNumber }: EventTicket, amount: number) {
  const money = ticketMoney(amount);
  return {
    title: `Refund ${money}?`,
    body: `${holderName}${ticketNumber && ` (${ticketNumber})`} gets ${money} back to the card they paid with, and the ticket stops working. It comes back out of your ticket earnings. This can’t be undone.`,
    action: `Refund ${money}`,
  };
}

export function ticketStatusLabel({ status, isRedeemed, transferredAt }: EventTicket) {
  if (status === "refunded") return "Refunded";
  if (status === "revoked") return "Revoked";
  if (isRedeemed || status === "used") return "Checked in";
  return transferredAt ? "Transferred" : "Valid";
}

const COLUMNS = [
  "Ticket Number",
  "Ticket ID",
  "Name",
  "Username",
  "Email",
  "Tier",
  "Status",
  "Checked In",
  "Purchase Date",
];
const DAY_COLUMNS = ["Day", "Audience", "Vehicle"];

/** Buyers type their own names. The apostrophe keeps a spreadsheet from running a name as a formula. */
const inert = (typed = "") => typed.replace(/^[=+\-@\t\r]/, "'$&");
const quoted = (cell: string | null | undefined) => `"${(cell ?? "").replace(/"/g, '""')}"`;
const localTime = (instant: string) => new Date(instant).toLocaleString();

const dayCells = ({ scope, dayId, audience, vehicle }: EventTicket, days: readonly Day[]) => [
  scope === "pass" ? "Pass" : (days.find(({ id }) => id === dayId)?.date ?? dayId),
  audience,
  inert(vehicle?.label),
];

export function attendeesCsv(tickets: readonly EventTicket[], days: readonly Day[] = [], formatDate = localTime) {
  const rows = tickets.map((ticket) =>
    [
      ticket.ticketNumber,
      ticket.ticketId,
      inert(ticket.holderName),
      inert(ticket.holderUsername),
      inert(ticket.holderEmail),
      inert(ticket.tierName ?? "General Admission"),
      ticket.status,
      ticket.isRedeemed ? "Yes" : "No",
      ticket.purchasedAt && formatDate(ticket.purchasedAt),
      ...(days.length ? dayCells(ticket, days) : []),
    ].map(quoted),
  );
  return [days.length ? [...COLUMNS, ...DAY_COLUMNS] : COLUMNS, ...rows].map((cells) => cells.join(",")).join("\n");
}

export const attendeesCsvName = (meetId: string, now = Date.now()) =>
  `attendees-${meetId.replace(/[^\w-]/g, "") || "event"}-${Math.floor(now)}.csv`;

/** The cars on one day, including those with a pass. The bucket "pass" returns only those with a pass. */
export const lineUpOf = (tickets: readonly EventTicket[], bucket: string | undefined) =>
  tickets.filter(
    ({ audience, status, scope, dayId }) =>
      audience === "driver" && ["active", "used"].includes(status) && (scope === "pass" || dayId === bucket),
  );
