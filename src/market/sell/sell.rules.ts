import type { PartLink } from "@/garage/parts/parts.rules";
import { leadingAmount } from "../money.rules";

export const CONDITIONS = ["new", "like-new", "good", "used", "for-parts"] as const;
export const LISTING_CATEGORIES = [
  "Exterior",
  "Interior",
  "Engine",
  "Suspension",
  "Wheels & Tires",
  "Electronics",
  "Other",
];
export const LISTING_PHOTOS_MAX = 6;
export const COMMISSION = 0.15;

export const conditionLabel = (condition: string) =>
  condition.replace("-", " ").replace(/\b\w/g, (letter) => letter.toUpperCase());

export type ListingForm = typeof EMPTY_LISTING;
export type NewListing = ReturnType<typeof listingBody>;

export const EMPTY_LISTING = {
  title: "",
  price: "",
  condition: "",
  category: "",
  year: "",
  make: "",
  model: "",
  description: "",
  shipping: true,
  part: null as PartLink | null,
  city: "",
  province: "",
  country: "",
};

export function listingProblem({ title, price, condition, category, description, city }: ListingForm) {
  if (title.trim().length < 4) return "Give the listing a real title.";
  if (leadingAmount(price) <= 0) return "Set an asking price.";
  if (!condition) return "Pick a condition.";
  if (!category) return "Pick a category.";
  if (description.trim().length < 10) return "Buyers need a description — what is it, what shape is it in?";
  return city.trim().length < 2 ? "Add the city the part is in." : null;
}

export const listingBody = (form: ListingForm) => ({
  title: form.title.trim(),
  description: form.description.trim(),
  price: leadingAmount(form.price),
  category: form.category.toLowerCase(),
  condition: form.condition,
  shippingAvailable: form.shipping,
  sellerCity: form.city.trim(),
  sellerState: form.province.trim() || undefined,
  sellerCountry: form.country.trim() || undefined,
  catalogPartId: form.part?.catalogPartId,
  brand: form.part?.brand,
  vehicleYear: form.year ? Number(form.year) : undefined,
  vehicleMake: form.make.trim() || undefined,
  vehicleModel: form.model.trim() || undefined,
});
