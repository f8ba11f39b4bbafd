// Which jobs are listed in My Jobs, and the texts of their cards.
import { number, record, text } from "@/lib/read";
import { bookingBadge } from "../bookings/bookings.rules";
import { isDropOff, type ServiceJob } from "./jobs.rules";

export type StatusCopy = { label: string; note: string; tone: "action" | "good" | "wait" };

const copy = (label: string, note: string, tone: StatusCopy["tone"] = "wait") => ({ label, note, tone });

const COPY = new Map(
  Object.entries({
    posted: copy("POSTED", "Shops in range can see this. You’ll get a notification when one takes it."),
    accepted: copy("SHOP ACCEPTED", "A shop picked this up. They’ll confirm the intake next.", "good"),
    in_diagnosis: copy("BEING DIAGNOSED", "The shop is looking at it now."),
    estimate_sent: copy("ESTIMATE READY", "The shop sent what it’ll cost. Your call.", "action"),
    estimate_approved: copy("APPROVED", "You approved the work — they’re authorized to start.", "good"),
    estimate_declined: copy("DECLINED", "You declined the estimate. The job is closed."),
    dropoff_requested: copy("BOOKED IN?", "A shop says they have this car. Open it to accept or refuse.", "action"),
    dropoff_active: copy("AT THE SHOP", "They have the car. You’ll be told whenever the ready date moves."),
    completed: copy("READY", "Your car is ready to pick up.", "action"),
    in_progress: copy("IN PROGRESS", "Work is underway.", "good"),
    scope_change_pending: copy("SCOPE CHANGE", "The shop found something else and needs your OK.", "action"),
  }),
);

const LISTED = [...COPY.keys(), "paid_pending_intake"];

/** A job that the member posted stays listed whatever its status. */
export const isListedJob = (job: ServiceJob) => job.entryType === "open_job" || LISTED.includes(text(job.status));

export function statusCopy(job: ServiceJob): StatusCopy {
  if (job.status === "estimate_declined" && isDropOff(job)) {
    return copy("DECLINED", "You said no to the work. The shop will tell you when the car is ready to collect.");
  }
  return COPY.get(text(job.status)) ?? copy(bookingBadge(job, "OPEN"), "");
}

/** The final bill replaces the estimate, even when it is 0. */
export const jobPriceCents = (job: ServiceJob) =>
  number(record(job.finalReport).totalCents ?? record(job.estimate).totalCents);
