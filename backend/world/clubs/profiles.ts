// The demo clubs' custom roles, partners and club cars.
import { carId } from "../garage/garage";
import { shopId } from "../ids";
import { memberId } from "../people";
import type { Club, ClubMember } from "./records";

const DAY = 24 * 3_600_000;

type Profile = Partial<Pick<Club, "customRoles" | "partners">> & { members: Record<string, Partial<ClubMember>> };

const profiles = (now: number): Record<string, Profile> => ({
  "night-shift": {
    customRoles: [
      { id: "photographer", label: "Photographer", color: "#a855f7" },
      { id: "marshal", label: "Lot marshal", color: "#10b981" },
      { id: "noodles", label: "Noodle scout", color: "#eab308" },
    ],
    partners: [
      { type: "shop", id: shopId("brass-nut"), createdAt: now - 200 * DAY },
      { type: "shop", id: shopId("mirror-yard"), createdAt: now - 90 * DAY },
      { type: "user", id: memberId("harbour.nights"), createdAt: now - 30 * DAY },
    ],
    members: {
      samira: { carId: carId("harbour") },
      andre: { carId: carId("plum"), customRoleIds: ["marshal"] },
      kwame: { carId: carId("copper"), customRoleIds: ["photographer", "marshal"] },
      bilal: { carId: carId("ember") },
      gideon: { customRoleIds: ["noodles"] },
      omar: { carRemovedAt: now - 4 * DAY, pendingCar: { carId: carId("s13"), submittedAt: now - DAY } },
    },
  },
  switchback: { members: { marit: { carRemovedAt: now - 2 * DAY } } },
  "flat-four-society": { members: { raj: { carId: carId("brz") } } },
});

export function withProfiles(clubs: Club[], now: number) {
  for (const [slug, { members, ...profile }] of Object.entries(profiles(now))) {
    const club = clubs.find((one) => one.slug === slug);
    if (!club) throw new Error(`The demo has no club ${slug}`);
    Object.assign(club, profile);
    const byId = new Map(Object.entries(members).map(([name, fields]) => [memberId(name), fields]));
    for (const member of club.members) Object.assign(member, byId.get(member.memberId));
  }
  return clubs;
}
