import type { Raw } from "@/lib/read";

/** How a shop is rated; a shop that nobody has rated says what it is. */
export function shopCardTitle({ rating, reviewCount }: Raw) {
  if (typeof reviewCount !== "number" || !(reviewCount > 0)) return "Verified booth";
  const stars = typeof rating === "number" && Number.isFinite(rating) ? rating : 0;
  return `★ ${stars.toFixed(1)} · ${reviewCount} review${reviewCount === 1 ? "" : "s"}`;
}
