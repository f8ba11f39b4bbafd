// Texts and data for members who have hidden their club car and need to submit another one.
import { isRecord, record, text } from "@/lib/read";

export const CLUB_CAR_NEEDED_TITLE = "Submit a car to this club";
export const CLUB_CAR_NEEDED_BODY =
  "You hid the car you had here. Submit another car — it has to be one you show on Zentrova.";
export const CLUB_CAR_SUBMIT_CTA = "Submit a car";
export const CLUB_CAR_PENDING_LINE = "Your car is waiting for the club admins to approve it.";
export const CLUB_CAR_SENT_TOAST = "Sent to the club admins for review.";
export const SUBMITTED_CAR_TITLE = "Submitted car — waiting for review";
export const APPROVE_CAR_LABEL = "Approve car";
export const DECLINE_CAR_LABEL = "Decline";
export const NO_CLUB_CAR_LINE = "No club car — they need to submit another one.";

export function clubCarPromptOf(membership: unknown) {
  const { clubCarNeeded, pendingClubVehicle } = record(membership);
  if (clubCarNeeded !== true) return null;
  return isRecord(pendingClubVehicle) ? "pending" : "needed";
}

/** A car as a member's status describes it. */
export function readStatusCar(raw: unknown) {
  const { vehicleId, year, make, model, trim, image } = record(raw);
  return {
    vehicleId: text(vehicleId) || null,
    year: typeof year === "number" || typeof year === "string" ? year : null,
    make: text(make) || null,
    model: text(model) || null,
    trim: text(trim) || null,
    image: text(image) || null,
  };
}

/** @public */
export type ClubCarStatus = ReturnType<typeof parseClubCarStatus>;

export function parseClubCarStatus(raw: unknown) {
  const { needed, removedAt, pending } = record(raw);
  return {
    needed: needed === true,
    removedAt: text(removedAt) || null,
    pending: isRecord(pending) ? { ...readStatusCar(pending), submittedAt: text(pending.submittedAt) || null } : null,
  };
}
