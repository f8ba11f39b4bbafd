import type { Vehicle } from "@/garage/vehicle.rules";
import { PHOTO_PROBLEMS } from "@/ui/photos/photos.rules";
import { garageCarFields } from "../booking/booking.rules";

export type OpenJobInput = {
  category: string;
  urgency: string;
  title: string;
  issueDescription: string;
  vehicle: { vehicleId: string; year?: number; make: string; model: string };
  customerPhotos?: string[];
  city?: string;
};

export type JobDraft = { category?: string; urgency: string; title: string; description: string; car?: Vehicle };

export const NO_CAR = "Add a vehicle to your garage first — shops need to know what it is.";

/** The job to post, or the first problem with the draft. */
export function checkJobDraft(draft: JobDraft, photos: { urls: string[]; uploading: boolean }): OpenJobInput | string {
  const { category, urgency, car } = draft;
  const title = draft.title.trim();
  const issueDescription = draft.description.trim();
  if (!category) return "Pick what kind of job this is.";
  if (title.length < 5) return "Give it a short title shops can scan.";
  if (issueDescription.length < 15) return "Say a bit more — what it does, when it started.";
  if (!car) return NO_CAR;
  if (photos.uploading) return PHOTO_PROBLEMS.uploading;
  const { year, make, model } = garageCarFields(car);
  const vehicle = { vehicleId: car.id, year: Number(year) || undefined, make, model };
  return { category, urgency, title, issueDescription, vehicle, customerPhotos: photos.urls };
}
