import type { World } from "../../backend/world/world";
import { GUEST, type Visits } from "../visit";

// Marit is an admin of Night Shift.
const nightShift = ({ clubs }: World) => clubs.find(({ slug }) => slug === "night-shift")?.id ?? "";
const todaysEvent = ({ clubEvents }: World) => clubEvents[0]?.id;
const listing = ({ clubListings }: World, title: RegExp) => clubListings.find((one) => title.test(one.title))?.id ?? "";
const inClub = (world: World) => ({ club: nightShift(world) });

export const visits: Visits = {
  "/club/[id]/members": { id: nightShift },
  "/club/[id]/events": { id: nightShift, as: ["marit", GUEST] },
  "/club/[id]/parts": { id: nightShift },
  "/club/[id]/cars-for-sale": { id: nightShift },
  "/club-settings": { query: (world) => ({ id: nightShift(world) }) },
  "/club-member/[id]": {
    id: nightShift,
    query: ({ members }) => ({ userId: members.find(({ username }) => username === "omar")?.id ?? "" }),
  },
  "/club-invites/[id]": { id: nightShift },
  "/club-fans/[id]": { id: nightShift },
  "/club-checkin/[id]": { id: todaysEvent },
  "/club-recap/[id]": { id: todaysEvent, query: (world) => ({ clubId: nightShift(world), title: "Noodle Run" }) },
  "/club-sale/[id]": [
    { id: (world) => listing(world, /Coilovers/), query: inClub },
    { name: "as its seller", id: (world) => listing(world, /Bucket seat/), query: inClub },
  ],
  "/club-sale-form": [{ query: inClub }, { name: "for a car", query: (world) => ({ ...inClub(world), kind: "car" }) }],
};
