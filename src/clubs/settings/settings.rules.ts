// The club settings form: its initial values, and the request that it sends.

import { hasRules, toRestriction } from "@/garage/restrictions/restrictions.rules";
import { createEdits } from "@/lib/edits";
import { numeric, record, text } from "@/lib/read";
import { toDate } from "@/ui/time/calendar.rules";
import { type Club, clubRulesOf, linesOf } from "../clubs.rules";
import { clubHasDues } from "../dues.rules";
import { clubJoinMode } from "../joining/joinMode.rules";
import { type ClubCustomRole, roleLabelKey, tidyRoleLabel } from "../profile/roles.rules";
import { type ClubReach, clampRadius, radiusIsValid, reachBody } from "../reach/reach.rules";
import { clubMarketTabs } from "../sales/listings.rules";

export type SettingsForm = ReturnType<typeof settingsFormOf>;

export function settingsFormOf(club: Club) {
  const requirements = record(Array.isArray(club.requirements) ? null : club.requirements);
  const home = record(club.homeBase);
  const reach: ClubReach = {
    scope: club.scope === "global" ? "global" : "local",
    radiusKm: clampRadius(club.radiusKm),
    homeBase: null,
    cityLabel: text(home.city) || text(home.region) || null,
  };
  const tags: unknown[] = Array.isArray(club.vehicleEligibility) ? club.vehicleEligibility : [];
  return {
    name: text(club.name),
    region: text(club.region),
    description: text(club.description),
    /** Also contains the club's tags that aren't among the chips. */
    tags,
    rules: clubRulesOf(club).join("\n"),
    requirements: {
      minModLevel: numeric(requirements.minModLevel) ?? 0,
      tags: Array.isArray(requirements.tags) ? requirements.tags.filter((tag) => typeof tag === "string") : [],
    },
    /**
     * Undefined until the member changes it when the club has no value: saving must not open such a club to followers.
     */
    followersEnabled: typeof club.followersEnabled === "boolean" ? club.followersEnabled : undefined,
    joinMode: clubJoinMode(club),
    joinModeChanged: false,
    hasDues: clubHasDues(club),
    marketTabs: clubMarketTabs(club),
    restriction: hasRules(club.vehicleRestriction) ? toRestriction(club.vehicleRestriction) : null,
    reach,
    reachEdited: false,
    storedCity: reach.cityLabel,
    hadHomeBase: club.listedAs === "local" || (club.scope === "local" && !!club.homeBase),
  };
}

function reachProblem({ reach, reachEdited, hadHomeBase, storedCity }: SettingsForm) {
  const keepsItsCity = hadHomeBase && reach.cityLabel === storedCity && radiusIsValid(reach.radiusKm);
  const checked = reachBody(reach);
  return !reachEdited || keepsItsCity || checked.ok ? null : checked.error;
}

export function settingsProblem(form: SettingsForm) {
  if (form.name.trim().length < 3) return "The club needs a name.";
  if (form.description.trim().length < 20) return "Say a bit more in the description.";
  return reachProblem(form);
}

const reachKeys = ({ scope, radiusKm, homeBase }: ClubReach) =>
  scope === "global" ? { scope } : { scope, radiusKm: clampRadius(radiusKm), ...(homeBase && { homeBase }) };

export const settingsBody = (form: SettingsForm) => ({
  name: form.name.trim(),
  region: form.region.trim(),
  description: form.description.trim(),
  vehicleEligibility: form.tags,
  requirements: { ...form.requirements, other: linesOf(form.rules).join("\n") },
  ...(form.followersEnabled !== undefined && { followersEnabled: form.followersEnabled }),
  ...(form.joinModeChanged && !form.hasDues && { joinMode: form.joinMode }),
  marketTabs: form.marketTabs,
  vehicleRestriction: hasRules(form.restriction) ? form.restriction : null,
  ...(form.reachEdited && reachKeys(form.reach)),
});

/** Returns a function that makes the request: it saves the changes to the `loaded` club, and keeps the newest rest. */
export function createSettingsEdits(loaded: Club) {
  const before = settingsFormOf(loaded);
  const merge = createEdits(before, [
    ["joinMode", "joinModeChanged"],
    ["reach", "reachEdited"],
  ]);
  const mergeTabs = createEdits(before.marketTabs);

  return (form: SettingsForm, newest: Club) => {
    const now = settingsFormOf(newest);
    return settingsBody({ ...merge(form, now), marketTabs: mergeTabs(form.marketTabs, now.marketTabs) });
  };
}

/** A role that isn't saved yet has a key, but no id. */
export type RoleDraft = { key?: string; id?: string; label: string; color: string | null };

export const roleBody = ({ id, label, color }: RoleDraft) => ({ id, label: tidyRoleLabel(label), color });

const rolesById = (roles: RoleDraft[]) =>
  Object.fromEntries(roles.map((role) => [`role ${role.id ?? role.key}`, roleBody(role)]));

/** Like `createSettingsEdits`, for the list of roles. */
export function createRoleEdits(loaded: ClubCustomRole[]) {
  const merge = createEdits(rolesById(loaded));

  return (drafts: RoleDraft[], newest: ClubCustomRole[]) => {
    // A new role may be stored already: by a save that got no response, or by another admin.
    const added = newest.filter(({ id }) => !loaded.some((role) => role.id === id));
    const storedId = ({ label }: RoleDraft) =>
      added.find((role) => roleLabelKey(role.label) === roleLabelKey(label))?.id;
    const roles = drafts.map((draft) => ({ ...draft, id: draft.id ?? storedId(draft) }));
    return Object.values(merge(rolesById(roles), rolesById(newest))).filter(Boolean);
  };
}

export const OWNER_ONLY = "Only the club owner can change these.";

export const settingsRefusalWords = (message: string) => (/forbidden|owner/i.test(message) ? OWNER_ONLY : message);

export function restrictionNote({ vehicleRestrictionSince }: Club) {
  const since = toDate(vehicleRestrictionSince)?.toLocaleDateString();
  return since
    ? `On since ${since}. Members who joined before then keep their place.`
    : "New members apply with an eligible car from their garage. Members already in are grandfathered; followers are never restricted.";
}
