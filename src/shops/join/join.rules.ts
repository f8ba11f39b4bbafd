import { resolvePlace } from "@/ui/places/regions.rules";

export const BOOTH_CATEGORIES = [
  { key: "mechanic", label: "Mechanic" },
  { key: "detailing", label: "Detailing" },
  { key: "bodyshop", label: "Body shop" },
  { key: "performance", label: "Performance" },
  { key: "tires", label: "Tires & wheels" },
  { key: "audio", label: "Audio" },
  { key: "wrap", label: "Wrap & tint" },
  { key: "other", label: "Other" },
];

export const EMPTY_FORM = {
  businessName: "",
  category: "mechanic",
  country: "",
  city: "",
  province: "",
  phone: "",
  website: "",
  description: "",
};

export type JoinForm = typeof EMPTY_FORM;

/** The country follows from the province or state when that is recognised. Empty optional fields are left out. */
export function boothFields(form: JoinForm) {
  const { country, region } = resolvePlace({ region: form.province, country: form.country });
  return {
    businessName: form.businessName.trim(),
    category: form.category,
    city: form.city.trim(),
    province: region || undefined,
    country,
    phone: form.phone.trim() || undefined,
    website: form.website.trim() || undefined,
    description: form.description.trim() || undefined,
  };
}

export function joinProblem(form: JoinForm) {
  const { businessName, city, country } = boothFields(form);
  if (!businessName) return "Your business needs a name.";
  if (!city) return "Which city are you in?";
  return country ? "" : "Which country are you in?";
}

export function provincePlaceholder(country: string) {
  if (!country) return "Ontario / Texas";
  return country === "Canada" ? "Ontario" : "Texas";
}
