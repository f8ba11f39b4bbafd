// Money is in cents.

/** A paid purchase of tickets. An unpaid one is only a checkout, which isn't kept. */
export type TicketOrder = {
  id: string;
  meetId: string;
  buyerId: string;
  extras: { id: string; quantity: number; price: number }[];
  /** When all of it had been paid back, the extras included. */
  refundedAt?: number;
  /** Makes the card provider refuse the order's next refund, with this sentence. */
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
  /** What Zentrova keeps of the price. */
  fee: number;
  vehicle?: { carId?: string; year?: number; make: string; model: string };
  /** Both open the gate, and both change when the ticket changes hands. */
  number: string;
  qrCode: string;
  /** When it last let somebody in. */
  redeemedAt?: number;
  /** On which nights it did, at a meet of several. */
  usedNights?: string[];
  refundedAt?: number;
  transferredAt?: number;
  /** A digest of the claim link that is out. */
  transferHash?: string;
  createdAt: number;
};

/** The refund of every order of a cancelled meet. Its id is the meet's. */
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
  /** The members who can be paid out, by their id. */
  payoutAccounts: { id: string }[];
  savedCards: SavedCard[];
  savedAddresses: SavedAddress[];
};
