import { numeric, oneOf, record, trimmed } from "@/lib/read";
import { isAreaOnly } from "@/ui/places/homeLocation.rules";

export const MEET_ALERT_SCOPES = ["radius", "province", "country", "off"] as const;
export const ALERT_RADII_KM = [5, 10, 25, 50, 100, 200, 500];
export const DEFAULT_ALERT_RADIUS_KM = 50;

/** `radiusKm` is kept in every scope, so that switching back to a radius restores the member's value. */
export type MeetAlerts = { scope: (typeof MEET_ALERT_SCOPES)[number]; radiusKm: number };
export type AlertHome = Record<"label" | "city" | "region" | "country", string | null> & { hasPoint: boolean };
export type MeetAlertChoice = { key: string; label: string; prefs: MeetAlerts };
export type MeetAlertSummary = { sentence: string; needsHome: boolean; hint: string | null };

export function normalizeMeetAlerts(raw: unknown): MeetAlerts {
  const { scope, radiusKm } = record(raw);
  return {
    scope: oneOf(MEET_ALERT_SCOPES, scope) ?? "radius",
    radiusKm: oneOf(ALERT_RADII_KM, numeric(radiusKm)) ?? DEFAULT_ALERT_RADIUS_KM,
  };
}

const textOrNull = (value: unknown) => trimmed(value) || null;

function isPoint(value: unknown) {
  const lat = numeric(record(value).lat);
  const lng = numeric(record(value).lng);
  return lat !== null && lng !== null && Math.abs(lat) <= 90 && Math.abs(lng) <= 180 && (lat !== 0 || lng !== 0);
}

export function alertHomeOf(profile: unknown): AlertHome {
  const me = record(profile);
  const home = record(me.homeLocation);
  const label = textOrNull(home.label);
  const region = textOrNull(home.region);
  const country = textOrNull(home.country);
  if (label || region || country) {
    return {
      label,
      city: textOrNull(home.city),
      region,
      country,
      hasPoint: !isAreaOnly(home.precision) && isPoint(home),
    };
  }
  // Profiles saved before home areas existed have only `coordinates` and `city`.
  const hasPoint = isPoint(me.coordinates);
  const city = textOrNull(me.city);
  return {
    label: city ?? (hasPoint ? textOrNull(me.location) : null),
    city,
    region: null,
    country: textOrNull(record(me.preferences).country) ?? textOrNull(me.country),
    hasPoint,
  };
}

export function alertCountryName(home?: AlertHome | null) {
  const country = home?.country ?? "Canada";
  const letters = country.toLowerCase().replace(/[^a-z]/g, "");
  if (["ca", "can", "canada"].includes(letters)) return "Canada";
  return ["us", "usa", "unitedstates", "unitedstatesofamerica"].includes(letters) ? "the United States" : country;
}

export const alertChoiceKey = ({ scope, radiusKm }: MeetAlerts) => (scope === "radius" ? `radius:${radiusKm}` : scope);

export function alertChoices({ radiusKm }: MeetAlerts, home?: AlertHome | null): MeetAlertChoice[] {
  const choice = (label: string, prefs: MeetAlerts) => ({ key: alertChoiceKey(prefs), label, prefs });
  return [
    ...ALERT_RADII_KM.map((km) => choice(`${km} km`, { scope: "radius", radiusKm: km })),
    choice("Anywhere in my province", { scope: "province", radiusKm }),
    choice(`Anywhere in ${alertCountryName(home)}`, { scope: "country", radiusKm }),
    choice("Off", { scope: "off", radiusKm }),
  ];
}

const summary = (sentence: string, hint: string | null = null): MeetAlertSummary => ({
  sentence,
  needsHome: !!hint,
  hint,
});

export function describeMeetAlerts({ scope, radiusKm }: MeetAlerts, home?: AlertHome | null) {
  if (scope === "off") return summary("Off: no new-meet or weekend meet alerts");
  if (scope === "country") return summary(`Meets anywhere in ${alertCountryName(home)}`);
  if (scope === "province") {
    if (home?.region) return summary(`Meets anywhere in ${home.region}`);
    return summary(
      "Meets anywhere in your province",
      home?.label
        ? `Pick your city again so we know which province ${home.label} is in. Until then nothing is sent.`
        : "Set your home area so we know your province. Until then nothing is sent.",
    );
  }
  if (home?.hasPoint) return summary(`Meets within ${radiusKm} km of ${home.city ?? home.label ?? "your home area"}`);
  return summary(
    `Meets within ${radiusKm} km of your home area`,
    home?.label
      ? `${home.label} is a province or country, so there is nothing to measure ${radiusKm} km from. Pick a city, or choose a province or country above.`
      : "Set your home area (city only, never your address) to get meet alerts. Until then nothing is sent.",
  );
}
