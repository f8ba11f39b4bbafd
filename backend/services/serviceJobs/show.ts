import { iso } from "../../answers";
import { pictureUrl } from "../../pictures";
import type { Appointment, ServiceJob, World } from "../../world/world";
import { findShop } from "../shops/rights";
import { MINUTE } from "./slots";

const showAppointment = ({ startAt, minutes, confirmation, proposal, windowHours }: Appointment) => ({
  scheduledStartAt: iso(startAt),
  scheduledEndAt: iso(startAt + minutes * MINUTE),
  appointmentConfirmationStatus: confirmation,
  shopProposedAlternative: proposal && { proposedStartAt: iso(proposal.startAt), note: proposal.note },
  cancellationPolicySnapshot: { cancellationWindowHours: windowHours },
});

const showEstimate = ({ lines, ...estimate }: NonNullable<ServiceJob["estimate"]>) => ({
  ...estimate,
  lineItems: lines.map((line, index) => ({ lineId: `line-${index + 1}`, ...line })),
  totalCents: lines.reduce((sum, { subtotalCents }) => sum + subtotalCents, estimate.taxCents),
});

/** A job as its customer reads it. */
export function showJob(world: World, job: ServiceJob, url: string) {
  const { id, shopId, entry, status, title, category, urgency, appointment, estimate, finalCents, updates } = job;
  const { carId, ...vehicle } = job.car;
  const shopName = findShop(world, shopId)?.name;
  return {
    ...{ id, shopId, shopName, status, title, category, urgency, vehicle },
    jobId: id,
    entryType: entry,
    jobType: entry === "drop_off" ? entry : undefined,
    shopSnapshot: shopName ? { businessName: shopName } : undefined,
    serviceName: title,
    issueDescription: job.words,
    vehicleId: carId,
    customerPhotos: job.pictures.map((picture) => pictureUrl(picture, url)),
    dropOffPhotoUrl: pictureUrl(job.dropOffPicture, url),
    ...(appointment && showAppointment(appointment)),
    serviceChargeCents: job.booking?.priceCents,
    estimate: estimate && showEstimate(estimate),
    finalReport: finalCents === undefined ? undefined : { totalCents: finalCents },
    total: finalCents && finalCents / 100,
    promisedReadyAt: job.readyDay,
    promisedReadyRevisions: updates.filter(({ kind }) => kind === "eta_revised").length,
    timeline: updates.map(({ postedAt, pictures = [], ...update }) => ({
      ...update,
      at: iso(postedAt),
      photos: pictures.map((picture) => pictureUrl(picture, url)),
    })),
    createdAt: iso(job.createdAt),
  };
}
