import { asText, countOf, instant, numeric, type Raw, text, texts } from "@/lib/read";
import { optimized } from "@/ui/pictures/pictureUrls.rules";

export type Navigator = NonNullable<ReturnType<typeof readNavigator>>;
export type CarRequest = NonNullable<ReturnType<typeof readCarRequest>>;

export const REQUEST_URGENCIES = [
  { key: "low", label: "Browsing", sub: "No rush" },
  { key: "medium", label: "Few weeks", sub: "Looking now" },
  { key: "high", label: "ASAP", sub: "Ready to buy" },
] as const;

export type NavRequestInput = {
  title: string;
  description: string;
  /** A key of `REQUEST_URGENCIES`. */
  urgency: string;
  budget?: string;
  location?: string;
  vehicleInfo?: string;
};

export function readNavigator(raw: Raw) {
  if (!text(raw.userId)) return null;
  return {
    userId: text(raw.userId),
    username: text(raw.username),
    displayName: text(raw.displayName),
    avatar: optimized(text(raw.avatar), 256) || null,
    location: text(raw.location),
    fee: asText(raw.fee),
    bio: text(raw.bio),
    yearsExperience: numeric(raw.yearsExperience) ?? 0,
    completedDeals: countOf(raw.completedDeals),
    rating: numeric(raw.rating) ?? 0,
    reviewCount: countOf(raw.reviewCount),
    specialties: [...new Set(texts(raw.specialties))],
    brands: [...new Set(texts(raw.brands))],
  };
}

export function readCarRequest(raw: Raw) {
  if (!text(raw.bountyId)) return null;
  return {
    bountyId: text(raw.bountyId),
    postedBy: text(raw.postedBy),
    title: text(raw.title),
    description: text(raw.description),
    status: text(raw.status),
    budget: asText(raw.budget),
    location: text(raw.location),
    createdAt: instant(raw.createdAt),
    applicantCount: countOf(raw.applicantCount),
  };
}

export const navigatorName = ({ displayName, username }: Navigator) => displayName || username || "Navigator";

export const specialtiesOf = (navigators: Navigator[]) =>
  [...new Set(navigators.flatMap(({ specialties }) => specialties))].slice(0, 6);

export const navigatorStats = ({ yearsExperience, completedDeals, rating, reviewCount }: Navigator) =>
  [
    { label: "YEARS", value: yearsExperience },
    { label: "DEALS", value: completedDeals },
    { label: reviewCount ? `RATING (${reviewCount})` : "RATING", value: rating ? rating.toFixed(1) : 0 },
  ].filter(({ value }) => value);

export function requestProblem({ title, description }: NavRequestInput) {
  if (title.length < 5) return "What are you after? A line is enough.";
  return description.length < 15 ? "Add detail — trim, colour, must-haves, deal-breakers." : "";
}
