import { oneOf, record, text } from "@/lib/read";
import { encoded } from "@/lib/url";
import type { MaybeClub } from "../clubs.rules";

export const CLUB_PAGES = [
  { key: "feed", label: "Feed", icon: "newspaper-outline", membersOnly: false, marketTab: null },
  { key: "events", label: "Events", icon: "calendar-outline", membersOnly: false, marketTab: null },
  { key: "members", label: "Members", icon: "people-outline", membersOnly: false, marketTab: null },
  { key: "cars", label: "Cars", icon: "car-sport-outline", membersOnly: true, marketTab: null },
  { key: "parts", label: "Parts", icon: "construct-outline", membersOnly: true, marketTab: "parts" },
  { key: "carsales", label: "Cars for sale", icon: "pricetag-outline", membersOnly: true, marketTab: "cars" },
  { key: "about", label: "About", icon: "information-circle-outline", membersOnly: false, marketTab: null },
  { key: "chats", label: "Chats", icon: "chatbubbles-outline", membersOnly: true, marketTab: null },
] as const;

export type ClubPage = (typeof CLUB_PAGES)[number];
export type ClubPageKey = ClubPage["key"];

export const clubPagesFor = (isMember: boolean, club: MaybeClub) =>
  CLUB_PAGES.filter(
    ({ membersOnly, marketTab }) =>
      (isMember || !membersOnly) && (!marketTab || record(club?.marketTabs)[marketTab] === true),
  );

export function clubPagePath(clubId: string, page: ClubPageKey) {
  const id = encoded(clubId);
  if (page === "feed") return `/club/${id}` as const;
  if (page === "chats") return `/club-chats/${id}` as const;
  return `/club/${id}/${page === "carsales" ? "cars-for-sale" : page}` as const;
}

/** The other pages replace one another, so that Back leaves the club from any of them. */
export const clubPageOpensOnTop = (page: ClubPageKey) => page === "chats";

const pageNamed = (segment: string) =>
  segment === "cars-for-sale" ? "carsales" : oneOf(["events", "members", "cars", "parts", "about"] as const, segment);

export const clubPageFromSegment = (segment: unknown): ClubPageKey => pageNamed(text(segment).toLowerCase()) ?? "feed";

/** @public */
export function clubPageFromWebSegment(segment: unknown): ClubPageKey | null {
  const name = text(segment).toLowerCase();
  return name === "" || name === "gallery" ? "feed" : pageNamed(name);
}
