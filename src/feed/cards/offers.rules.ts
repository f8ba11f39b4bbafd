import type { Raw } from "@/lib/read";
import { counted } from "@/lib/text";

/** A shop's rating, or a general label for shops without reviews. */
export function shopCardTitle({ rating, reviewCount }: Raw) {
  if (typeof reviewCount !== "number" || !(reviewCount > 0)) return "Verified booth";
  const reviews = counted(reviewCount, "review");
  return Number.isFinite(rating) ? `★ ${Number(rating).toFixed(1)} · ${reviews}` : reviews;
}
