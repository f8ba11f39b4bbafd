import type { Car } from "../garage/records";
import { clubId, idOf } from "../ids";
import { memberId } from "../people";
import { clubPosts, clubs } from "./clubs";
import { clubEvents } from "./events";
import { clubListings } from "./listings";
import { withProfiles } from "./profiles";
import type { ClubApplication, ClubInvite, ClubRecords } from "./records";

const DAY = 24 * 3_600_000;

const APPLICATIONS: [club: string, applicant: string, daysAgo: number, note?: string][] = [
  ["night-shift", "tyrell", 1.2, "I asked before the club opened up. Still finishing work at eleven, still hungry."],
  ["night-shift", "ellie", 3],
  ["flat-four-society", "omar", 0.6, "It isn't a boxer, but it does leak like one."],
  ["old-iron", "gideon", 2, "Two carburettors, neither of them in tune. I can bring biscuits."],
];

const INVITES: [club: string, invitee: string, inviter: string, daysAgo: number][] = [
  ["five-spoke", "marit", "andre", 0.8],
  ["night-shift", "hana", "samira", 2],
  ["night-shift", "walter", "marit", 0.3],
  ["flat-four-society", "kwame", "priya", 1.5],
];

/** An applicant who wrote a note also brings a car. */
function carOf(cars: Car[], applicant: string) {
  const car = cars.find(({ ownerId, hidden }) => ownerId === memberId(applicant) && !hidden);
  return car && { id: car.id, year: car.year, make: car.make, model: car.model, trim: car.trim };
}

const applications = (now: number, cars: Car[]): ClubApplication[] =>
  APPLICATIONS.map(([club, applicant, daysAgo, note]) => ({
    id: idOf(`club application ${club} ${applicant}`),
    clubId: clubId(club),
    memberId: memberId(applicant),
    status: "pending",
    participation: note ? "cruises-meets" : "meets-only",
    note,
    car: note ? carOf(cars, applicant) : undefined,
    createdAt: now - daysAgo * DAY,
  }));

const invites = (now: number): ClubInvite[] =>
  INVITES.map(([club, invitee, inviter, daysAgo]) => ({
    id: idOf(`club invite ${club} ${invitee}`),
    clubId: clubId(club),
    inviteeId: memberId(invitee),
    inviterId: memberId(inviter),
    notifiedAt: now - daysAgo * DAY,
    expiresAt: now + (30 - daysAgo) * DAY,
    createdAt: now - daysAgo * DAY,
  }));

export const clubsDemo = (now: number, cars: Car[]): ClubRecords => ({
  clubs: withProfiles(clubs(now), now),
  disbandedClubs: [],
  clubEvents: clubEvents(now),
  clubListings: clubListings(now),
  clubApplications: applications(now, cars),
  clubInvites: invites(now),
  clubPosts: clubPosts(now),
});
