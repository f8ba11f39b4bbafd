import { hasRules } from "@/garage/restrictions/restrictions.rules";
import { type Raw, record, text, texts, trimmed } from "@/lib/read";
import { dotted } from "@/lib/text";
import { clubCity } from "../clubs.rules";

export const clubDescription = ({ about, description }: Raw) =>
  (text(about) || text(description)).trim() || "The club hasn’t written a description yet.";

export function clubPlaceLine(club: Raw) {
  const city = clubCity(club);
  const region = trimmed(club.region);
  return dotted(city, city.toLowerCase().includes(region.toLowerCase()) ? "" : region);
}

/** Each entry is a text or a record with a make and a model. */
export const eligibilityWords = ({ vehicleEligibility }: Raw) =>
  (Array.isArray(vehicleEligibility) ? vehicleEligibility : [])
    .map((entry) => trimmed(entry) || texts([record(entry).make, record(entry).model]).join(" "))
    .filter(Boolean);

export function welcomesEveryCar(club: Raw) {
  const words = eligibilityWords(club);
  return !hasRules(club.vehicleRestriction) && (words.length === 0 || words.some((word) => /^any/i.test(word)));
}
