import { linesOf } from "../clubs.rules";
import { type ClubReach, DEFAULT_RADIUS_KM, reachBody } from "../reach/reach.rules";

export type NewClub = { name: string; reach: ClubReach; description: string; categories: string[]; rules: string };

export const BLANK_CLUB: NewClub = {
  name: "",
  reach: { scope: "local", radiusKm: DEFAULT_RADIUS_KM, homeBase: null, cityLabel: null },
  description: "",
  categories: [],
  rules: "",
};

type Checked = { body: object; error?: undefined } | { body?: undefined; error: string };

/** The body of the create request, or the first problem with the form. */
export function newClubBody(form: NewClub): Checked {
  const name = form.name.trim();
  const description = form.description.trim();
  const requirements = linesOf(form.rules);
  if (name.length < 3) return { error: "Give the club a name." };
  const reach = reachBody(form.reach);
  if (!reach.ok) return { error: reach.error };
  if (description.length < 20) return { error: "Say a bit more about the club — 20 characters at least." };
  const home = reach.body.scope === "local" ? reach.body.homeBase : null;
  return {
    body: {
      name,
      region: home ? home.region || home.city || "Local" : "Global",
      ...(home?.city && { regionCity: home.city }),
      ...reach.body,
      description,
      ...(form.categories.length > 0 && { vehicleEligibility: form.categories }),
      ...(requirements.length > 0 && { requirements }),
    },
  };
}
