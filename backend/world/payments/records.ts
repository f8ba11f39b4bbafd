// Money is in cents.

/** A paid purchase of tickets. Unpaid checkouts aren't stored. */
export type TicketOrder = {
  id: string;
  meetId: string;
  buyerId: string;
  extras: { id: string; quantity: number; price: number }[];
  /** When the whole order, extras included, had been refunded. */
  refundedAt?: number;
  /** Makes the card provider refuse the order's next refund with this message. */
  refundRefusal?: string;
  createdAt: number;
};

export type Ticket = {
  id: string;
  orderId: string;
  meetId: string;
  holderId: string;
  tierId: string;
  price: number;
  /** Zentrova's share of the price. */
  fee: number;
  vehicle?: { carId?: string; year?: number; make: string; model: string };
  /** Both open the gate, and both change when the ticket is transferred. */
  number: string;
  qrCode: string;
  /** When the ticket was last scanned. */
  redeemedAt?: number;
  /** The nights on which the ticket was scanned, at a meet of several nights. */
  usedNights?: string[];
  refundedAt?: number;
  transferredAt?: number;
  /** A digest of the pending transfer link's token. */
  transferHash?: string;
  createdAt: number;
};

/** The job that refunds all orders of a cancelled meet. Its id is the meet's. */
export type RefundJob = {
  id: string;
  orders: { orderId: string; cents: number; state: "pending" | "refunded" | "failed"; reason?: string }[];
  workedAt: number;
};

export type SavedCard = {
  id: string;
  memberId: string;
  card: { brand: string; last4: string; exp_month: number; exp_year: number };
  isDefault: boolean;
};

export type SavedAddress = { id: string; memberId: string; fields: Record<string, string>; isDefault: boolean };

export type PaymentRecords = {
  ticketOrders: TicketOrder[];
  tickets: Ticket[];
  refundJobs: RefundJob[];
  /** The members who can receive payouts, by their id. */
  payoutAccounts: { id: string }[];
  savedCards: SavedCard[];
  savedAddresses: SavedAddress[];
};
