// What a member can still change about a booked appointment.
import { numeric, record, text } from "@/lib/read";
import type { BookingSlot } from "../booking/offerings.rules";
import type { ServiceJob } from "./jobs.rules";

export const UPCOMING_APPOINTMENT_STATUSES = ["awaiting_shop_confirm", "scheduled"];

const HOUR_MS = 3_600_000;

const msOf = (at: unknown) => Date.parse(text(at));

export const windowHoursOf = (policy: unknown) => numeric(record(policy).cancellationWindowHours) ?? 24;

/** @public */
export type AppointmentControls = ReturnType<typeof appointmentControls>;

export function appointmentControls(job: ServiceJob | null, now = Date.now()) {
  const windowHours = windowHoursOf(job?.cancellationPolicySnapshot);
  const isProposed = job?.appointmentConfirmationStatus === "alternative_proposed";
  const { proposedStartAt, note } = record(job?.shopProposedAlternative);
  return {
    proposal: isProposed && text(proposedStartAt) ? { startAt: text(proposedStartAt), note: text(note) || null } : null,
    manage: !isProposed && UPCOMING_APPOINTMENT_STATUSES.includes(text(job?.status)) && !!job?.scheduledStartAt,
    windowHours,
    insideWindow: job?.status === "scheduled" && now > msOf(job.scheduledStartAt) - windowHours * HOUR_MS,
  };
}

export function cancelConfirmText(job: ServiceJob, now = Date.now()) {
  const { insideWindow, windowHours } = appointmentControls(job, now);
  return insideWindow
    ? `You're inside the ${windowHours}h cancellation window — the hold on your card will be charged per the shop's policy. Cancel anyway?`
    : "Cancel this appointment? Your hold is released in full — you won't be charged.";
}

export const freeCancelLine = (job: ServiceJob) =>
  `Free cancel up to ${windowHoursOf(job.cancellationPolicySnapshot)}h before — inside the window the hold is charged per the shop's policy.`;

export function appointmentMinutes(job: ServiceJob) {
  const minutes = Math.round((msOf(job.scheduledEndAt) - msOf(job.scheduledStartAt)) / 60_000);
  return Number.isNaN(minutes) ? 60 : Math.max(15, minutes);
}

/** The groups are in the order of their first slots. */
export function groupSlots(slots: BookingSlot[], dayOf: (startAt: string) => string) {
  const days = new Map<string, BookingSlot[]>();
  for (const slot of slots) {
    const day = dayOf(slot.startAt);
    days.set(day, [...(days.get(day) ?? []), slot]);
  }
  return [...days].map(([day, slots]) => ({ day, slots }));
}

export function rescheduleDays(slots: BookingSlot[], currentStartAt: string, dayOf: (startAt: string) => string) {
  const others = slots.filter(({ startAt }) => startAt && msOf(startAt) !== msOf(currentStartAt));
  return groupSlots(others, dayOf)
    .slice(0, 7)
    .map(({ day, slots }) => ({ day, slots: slots.slice(0, 8) }));
}
