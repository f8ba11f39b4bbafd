// Which cards a job's page shows, and their texts.
import { number, type Raw, record, records, text } from "@/lib/read";
import { carLine } from "../../booking/booking.rules";
import { isDropOff, jobShopName, prettyDate, type ServiceJob } from "../jobs.rules";

export const shopNameOf = (job: ServiceJob) => jobShopName(job) || "the shop";
export const carLabelOf = (job: ServiceJob) => carLine(record(job.vehicle)) || text(job.title) || "Your car";

export const jobAmount = (cents: unknown) => (typeof cents === "number" ? `$${(cents / 100).toFixed(2)}` : "");
/** @alias */
export const money = jobAmount;

export const showsEstimate = (job: ServiceJob) => isDropOff(job) && job.status === "estimate_sent" && !!job.estimate;
export const showsPickUp = (job: ServiceJob) => isDropOff(job) && job.status === "completed";

const WEB_STEPS = new Map([
  ["estimate_sent", "Review the estimate"],
  ["scope_change_pending", "Approve the extra work"],
  ["completed", "Confirm you have the car"],
]);

/** The next step, when it can only be taken on the web site. */
export const webStepOf = (job: ServiceJob) =>
  showsEstimate(job) || showsPickUp(job) ? undefined : WEB_STEPS.get(text(job.status));

function lineName({ kind, description, hours, quantity }: Raw) {
  if (kind === "labor" && number(hours)) return `${text(description)} (${hours}h)`;
  return kind === "part" && number(quantity) > 1 ? `${text(description)} × ${quantity}` : text(description);
}

export const estimateRows = ({ lineItems, taxCents, totalCents }: Raw) => [
  ...records(lineItems)
    .filter(({ kind }) => kind !== "tax")
    .map((line, index) => ({ key: `line ${index}`, name: lineName(line), amount: jobAmount(line.subtotalCents) })),
  ...(number(taxCents) ? [{ key: "tax", name: "Tax", amount: jobAmount(taxCents) }] : []),
  { key: "total", name: "Total", amount: jobAmount(totalCents) },
];

export function pickUpSentence(job: ServiceJob) {
  const cents = number(record(job.finalReport).totalCents);
  const bill = cents ? ` — ${jobAmount(cents)}, payable to them directly` : "";
  return `${shopNameOf(job)} has finished${bill}. Nothing is charged here.`;
}

/** The dates that follow an update's label. */
export function updateDates({ kind, from, to }: Raw) {
  if (kind === "eta_revised" && from) return ` — ${prettyDate(from)} → ${prettyDate(to)}`;
  return kind === "eta_set" && to ? ` — ${prettyDate(to)}` : "";
}

export function keepCarText(job: ServiceJob) {
  const car = carLine(record(job.vehicle));
  if (!car) return "Keep this car in your garage after the work is done.";
  return `Keep the ${car} in your garage after the work is done${job.dropOffPhotoUrl ? ", with the shop’s photo" : ""}.`;
}
