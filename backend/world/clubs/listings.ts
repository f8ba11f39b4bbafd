import { partLink } from "../builds/catalog";
import { carId } from "../garage/garage";
import { clubId, idOf } from "../ids";
import { memberId } from "../people";
import type { ClubListing, ClubSaleItem } from "./records";

const DAY = 24 * 3_600_000;

type Listed = Pick<ClubListing, "title" | "price" | "words" | "pictures" | "item"> &
  Partial<Pick<ClubListing, "status">> & { club?: string; seller: string; daysAgo: number };

function fromCatalog(name: string, condition: string): ClubSaleItem {
  const { brand, catalogPartId } = partLink(name);
  return { kind: "part", condition, brand, catalogPartId };
}

const LISTINGS: Listed[] = [
  {
    seller: "kwame",
    daysAgo: 0.5,
    title: "Street Coilovers",
    price: 85_000,
    words: "One summer on them. No leaks, both spanners included. I can bring them on Friday.",
    pictures: ["part-coilovers.jpg", "part-brakes.jpg"],
    item: fromCatalog("Street Coilovers", "like_new"),
  },
  {
    seller: "andre",
    daysAgo: 2,
    title: "Three-Piece Mesh Wheels, 18 by 9.5, set of four with caps",
    price: 210_000,
    words: "One lip has met a kerb. The other three have led sheltered lives.",
    pictures: ["part-wheels.jpg"],
    item: fromCatalog("Three-Piece Mesh Wheels", "used"),
  },
  {
    seller: "marit",
    daysAgo: 5,
    title: "Bucket seat with rails",
    price: 32_000,
    words: "Fits narrow hips and narrow cars.",
    pictures: ["part-seat.jpg"],
    item: { kind: "part", condition: "used", brand: "Ravelli" },
  },
  {
    seller: "marit",
    daysAgo: 20,
    status: "sold",
    title: "Suede steering wheel",
    price: 14_000,
    words: "",
    pictures: ["part-steering-wheel.jpg"],
    item: fromCatalog("Suede Steering Wheel", "used"),
  },
  {
    seller: "bilal",
    daysAgo: 8,
    title: "Turbo, needs a rebuild",
    price: 9_950,
    words: "The shaft has more play than a puppy. The housings are fine.",
    pictures: ["part-turbo.jpg"],
    item: { kind: "part", condition: "for_parts", brand: "Kazeoto" },
  },
  {
    seller: "omar",
    daysAgo: 3,
    title: "1992 Nissan 240SX",
    price: 1_450_000,
    words: "It runs, it slides, it marks its territory. I'd like it to stay in the club.",
    pictures: ["smoke-front.jpg"],
    item: {
      kind: "car",
      year: 1992,
      make: "Nissan",
      model: "240SX",
      mileage: 231_000,
      mileageUnit: "km",
      carId: carId("s13"),
    },
  },
  {
    club: "old-iron",
    seller: "viktor",
    daysAgo: 1,
    title: "Box of condensers",
    price: 2_500,
    words: "Eleven of them. At least nine work.",
    pictures: [],
    item: { kind: "part", condition: "new" },
  },
];

export const clubListings = (now: number): ClubListing[] =>
  LISTINGS.map(({ club = "night-shift", seller, daysAgo, ...listing }) => ({
    status: "active",
    ...structuredClone(listing),
    id: idOf(`club listing ${listing.title}`),
    clubId: clubId(club),
    sellerId: memberId(seller),
    createdAt: now - daysAgo * DAY,
    updatedAt: now - daysAgo * DAY,
  }));
