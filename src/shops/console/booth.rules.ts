// A booth is the member's own shop page. These functions read it for the console.
import { filled, numeric, type Raw, record, text, texts, withTexts } from "@/lib/read";
import { ownerReplyText } from "../reviews.rules";
import type { ServiceProvider } from "../shops.rules";

export type Booth = ServiceProvider & { status?: string | null; myRole?: string | null };
export type BoothAnalytics = Raw;
export type BoothImageType = "coverImage" | "gallery";

export type BoothInquiry = {
  id: string;
  customerName?: string | null;
  message?: string | null;
  response?: string | null;
  status?: string | null;
};

export type BoothReview = ReturnType<typeof toBoothReview>;

const idText = (value: unknown) => (typeof value === "number" ? String(value) : (filled(value) ?? ""));

export function readBooth(value: unknown) {
  const booth = withTexts(value, "businessName", "aboutText", "description", "status", "myRole");
  return text(booth.id) ? (booth as Booth) : null;
}

export const readInquiry = (raw: Raw) =>
  raw.id ? (withTexts(raw, "customerName", "message", "response", "status") as BoothInquiry) : null;

export function toBoothReview(raw: Raw) {
  const car = [raw.vehicleYear, raw.vehicleMake, raw.vehicleModel].map(idText).filter(Boolean).join(" ");
  return {
    reviewId: idText(raw.reviewId) || idText(raw.id),
    serviceId: idText(raw.serviceId),
    rating: Math.min(5, Math.max(0, numeric(raw.rating) ?? 0)),
    text: filled(raw.reviewText) ?? filled(raw.comment) ?? "",
    reviewerName: filled(raw.customerName) ?? filled(raw.userName) ?? filled(raw.username) ?? "Member",
    reviewerAvatar: filled(raw.userAvatar),
    vehicle: filled(raw.vehicleType) ?? filled(car),
    photos: texts(raw.photos),
    createdAt: filled(raw.createdAt),
    ownerResponse: ownerReplyText(raw),
    respondedAt: filled(raw.ownerResponseAt) ?? filled(raw.respondedAt),
  };
}

export const reviewKey = ({ serviceId, reviewId }: BoothReview) => `${serviceId}|${reviewId}`;

export type DayHours = { open?: string; close?: string; closed?: boolean };

export const hoursOf = (booth: Booth) => record(booth.workingHours);

export const withDay = (hours: Raw, day: string, change: DayHours): Raw => ({
  ...hours,
  [day]: { ...record(hours[day]), ...change },
});
