import { isRecord, list, numeric, type Raw, record, text, texts } from "@/lib/read";
import { counted } from "@/lib/text";

// The job that refunds all orders of a cancelled meet. Amounts are in cents.

const figure = (value: unknown) => numeric(value) ?? 0;

const readFigures = (raw: Raw) => ({
  orders: figure(raw.orders),
  refundedOrders: figure(raw.refundedOrders),
  refundedCents: figure(raw.refundedCents),
  failedOrders: figure(raw.failedOrders),
  currency: text(raw.currency),
  failures: list(raw.failures, (failure) => ({
    tickets: figure(failure.tickets),
    ticketNumbers: texts(failure.ticketNumbers),
    cents: figure(failure.cents),
    reason: text(failure.reason),
  })),
});

export type CancelRefundSummary = ReturnType<typeof readFigures>;

const readSummary = (value: unknown) => (isRecord(value) ? readFigures(value) : null);

export function readPlan({ ticketing, cancelled, toRefund, job, summary }: Raw) {
  const { tickets, cents, currency } = record(toRefund);
  return {
    ticketing: ticketing === true,
    cancelled: !!cancelled,
    toRefund: { tickets: figure(tickets), cents: figure(cents), currency: text(currency) },
    job: isRecord(job) ? { state: text(job.state) } : null,
    summary: readSummary(summary),
  };
}

export const readRun = ({ state, summary, job, busy }: Raw) => ({
  /** "running", "needs_attention", or any other value once the job has finished. */
  state: text(state) || text(record(job).state) || "running",
  summary: readSummary(summary ?? record(job).summary),
  /** The service asks to wait longer before the next request. */
  busy: busy === true,
});

export type CancelRefundPlan = ReturnType<typeof readPlan>;
export type CancelRefundRun = ReturnType<typeof readRun>;

export const formatRefundCents = (cents: unknown, currency = "cad") =>
  `${currency.toLowerCase() === "usd" ? "US$" : "$"}${(Math.max(0, figure(cents)) / 100).toFixed(2)}`;

export const offersRefund = (plan: CancelRefundPlan | null) => !!plan?.ticketing && plan.toRefund.tickets > 0;
export const refundsOutstanding = (plan: CancelRefundPlan | null) => !!plan?.cancelled && offersRefund(plan);
export const refundStillRunning = (run: CancelRefundRun | null) => run?.state === "running";

export function refundConfirmCopy({ toRefund: { tickets, cents, currency } }: CancelRefundPlan) {
  const amount = formatRefundCents(cents, currency);
  return {
    title: "Cancel & refund everyone?",
    body: `${counted(tickets, "ticket")} will be refunded in full — ${amount} in tickets and add-ons, plus any tax charged. The money comes back out of your payouts. Buyers are told and see it on their card in 5–10 business days. The page stays up marked Cancelled. This cannot be undone.`,
    action: `Cancel & refund ${amount}`,
  };
}

export function refundProgressLine(summary: CancelRefundSummary | null, state: string | undefined) {
  if (!summary) return state === "running" ? "Refunding…" : "";
  const { orders, refundedOrders: done, failedOrders: failed } = summary;
  const amount = formatRefundCents(summary.refundedCents, summary.currency);
  if (state === "running") return `Refunding… ${done} of ${counted(orders, "order")} done (${amount})`;
  if (state === "needs_attention" || failed > 0) {
    return `${done} of ${orders} refunded (${amount}). ${failed} failed — see why below and retry.`;
  }
  return orders === 0 ? "Nothing to refund." : `Everyone refunded: ${counted(done, "order")}, ${amount}.`;
}

export const failureLines = (summary: CancelRefundSummary | null) =>
  (summary?.failures ?? []).map(({ tickets, ticketNumbers, cents, reason }) => {
    const numbers = ticketNumbers.length ? ` (${ticketNumbers.join(", ")})` : "";
    return `${counted(tickets, "ticket")}${numbers} · ${formatRefundCents(cents, summary?.currency)} — ${reason}`;
  });

/** The host's next action while no refund job is running. */
export function refundAction(plan: CancelRefundPlan) {
  if (plan.job?.state === "needs_attention") return { label: "Retry failed refunds", retryFailed: true };
  if (plan.job?.state === "running") return { label: "Continue refunds", retryFailed: false };
  if (!refundsOutstanding(plan)) return null;
  const { tickets, cents, currency } = plan.toRefund;
  return {
    label: `Refund everyone (${counted(tickets, "ticket")}, ${formatRefundCents(cents, currency)})`,
    retryFailed: false,
  };
}
