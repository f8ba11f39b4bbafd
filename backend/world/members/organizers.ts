import { memberId } from "../people";
import { homeIn, type PlaceName, places } from "../places";
import type { Member } from "../world";

type Organizer = { username: string; name: string; at: PlaceName; claimed?: boolean; avatar?: string; bio: string };

const ORGANIZERS: Organizer[] = [
  {
    username: "lakeside.mornings",
    name: "Lakeside Mornings",
    at: "toronto",
    claimed: true,
    avatar: "meet-coast.jpg",
    bio: "Sunrise, coffee, cars facing the water. First Sunday of the month.",
  },
  {
    username: "escarpment.runs",
    name: "Escarpment Runs",
    at: "hamilton",
    avatar: "spot-pass.jpg",
    bio: "Group drives above the city. Page kept by members until the organizer claims it.",
  },
  {
    username: "harbour.nights",
    name: "Harbour Nights",
    at: "halifax",
    claimed: true,
    avatar: "spot-seafront.jpg",
    bio: "Thursday meets by the pier, fog permitting.",
  },
];

/** Pages of crews and promoters who organize meets. Nobody signs in as them. */
export const organizers = (now: number): Member[] =>
  ORGANIZERS.map(({ at, claimed, ...page }) => ({
    ...page,
    id: memberId(page.username),
    profileKind: "organizer",
    home: homeIn(places[at]),
    joinedAt: now - 300 * 24 * 3_600_000,
    xp: 0,
    preferences: {},
    privacy: {},
    blocked: [],
    isPublic: true,
    claimStatus: claimed ? "claimed" : "unclaimed",
    website: claimed ? `https://${page.username}.example/` : undefined,
  }));
