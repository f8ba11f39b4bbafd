import { idOf } from "../ids";
import { memberId } from "../people";
import type { Job, Navigator } from "./records";

const DAY = 24 * 3_600_000;

export const navigators = (): Navigator[] => [
  {
    id: memberId("walter"),
    location: "Hamilton, ON",
    fee: "$250 flat",
    yearsExperience: 31,
    completedDeals: 140,
    rating: 4.9,
    reviewCount: 62,
    bio: "I sold cars for twenty years, so I know what the back office adds and why. Bring me the quote before you sign it.",
    specialties: ["Negotiation", "Classics", "Inspections"],
    brands: ["Volvo", "Mercedes-Benz", "Porsche"],
  },
  {
    id: memberId("yuki"),
    location: "Vancouver, BC",
    fee: "From $400",
    yearsExperience: 9,
    completedDeals: 58,
    rating: 4.8,
    reviewCount: 27,
    bio: "Auction sheets, shipping and the paperwork at the port. I read the parts that the translation leaves out.",
    specialties: ["Imports", "Auctions", "Inspections"],
    brands: ["Toyota", "Nissan", "Mazda", "Honda"],
  },
  {
    id: memberId("priya"),
    location: "Toronto, ON",
    fee: "$180 flat",
    yearsExperience: 5,
    completedDeals: 33,
    rating: 4.7,
    reviewCount: 14,
    bio: "Used electric cars: battery health, rebates, and what charging at your place will cost.",
    specialties: ["Electric", "Negotiation"],
    brands: ["Hyundai", "Kia"],
  },
  {
    id: memberId("callum"),
    location: "Calgary, AB",
    fee: "",
    yearsExperience: 2,
    completedDeals: 0,
    rating: 0,
    reviewCount: 0,
    bio: "New here. I'll drive out, crawl under it and send you forty photos.",
    specialties: ["Inspections"],
    brands: [],
  },
];

export const carRequests = (now: number): Job[] => [
  {
    id: idOf("car request imani"),
    ownerId: memberId("imani"),
    kind: "qimo",
    title: "Manual roadster, under 90k km",
    words: "Any colour, no rust in the sills, service history. I'll travel for the right one.",
    budget: "22,000",
    place: "Toronto, ON",
    urgency: "medium",
    applicantIds: [memberId("walter"), memberId("yuki")],
    status: "open",
    createdAt: now - 2 * DAY,
  },
];
