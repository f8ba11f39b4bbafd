/*
 * Holds the items for sale in the demo's market and turns them into listings on request. The table
 * is built once, when the module loads, and that is also when the part names are looked up in the
 * catalog, so the catalog has to be ready by then. `listings` then fills in ids, sellers, dates
 * and defaults for the `now` it is given. Each id comes from the title alone, so titles must be
 * unique, and the offers and the cart in the trade module spell out two of them: renaming either
 * item here would detach those records.
 */
import { partLink } from "../builds/catalog";
import { idOf } from "../ids";
import { memberId } from "../people";
import type { Listing } from "../world";

const DAY = 24 * 3_600_000;

/**
 * A listing as it is written by hand. The omitted fields are the ones that `listings` derives or
 * defaults, so a row cannot set its own id, status or date.
 */
type Offered = Omit<Listing, "id" | "sellerId" | "createdAt" | "pictures" | "status" | "quantity"> & {
  /**
   * One unit unless the row says otherwise, as the trim clips do with 5.
   */
  quantity?: number;
  /**
   * A username, which `memberId` turns into the seller's id.
   */
  seller: string;
  /**
   * Days since it was listed. Fractions count: 0.6 is 14.4 hours.
   */
  ago: number;
  /**
   * At most one, wrapped in a list for the record. Without it the list is empty.
   */
  picture?: string;
};

/**
 * Written from newest to oldest. Leaving out a number differs from writing 0: the brake kit with
 * `shippingCost: 0` ships for free, while the four wheels without one can only be picked up. In
 * the same way the wooden steering wheel has no `price`, so buyers have to ask. Amounts are in
 * dollars and may have cents, as 4.5 does.
 */
const LISTINGS: Offered[] = [
  {
    title: "Coilovers, one summer old",
    catalogPartId: partLink("Street Coilovers").catalogPartId,
    words: "Came out because the car went back to standard height. So did my spine. Spanners included.",
    seller: "kenji",
    category: "Suspension",
    condition: "used",
    price: 780,
    shippingCost: 45,
    picture: "part-coilovers.jpg",
    ago: 0.6,
  },
  {
    title: "Bucket seat, red stitching",
    catalogPartId: partLink("Fixed-Back Bucket Seat").catalogPartId,
    words: "Fits people who fit. Rails for an MX-5, and a belt cut-out that has never seen a belt.",
    seller: "marit",
    category: "Interior",
    condition: "used",
    price: 420,
    shippingCost: 60,
    picture: "part-seat.jpg",
    ago: 1.4,
  },
  {
    title: "Big brake kit, front, four pot",
    catalogPartId: partLink("Four-Piston Brake Kit").catalogPartId,
    words: "Discs at 80 percent. They stop a van. Ask me how I know.",
    seller: "gideon",
    category: "Brakes",
    condition: "like-new",
    price: 1150,
    shippingCost: 0,
    affiliateCode: "BRAKE4",
    picture: "part-brakes.jpg",
    ago: 2.2,
  },
  {
    title: "Turbo, rebuilt and balanced",
    catalogPartId: partLink("K62 Turbocharger").catalogPartId,
    words: "Papers from the bench are in the box. It whistles, that is its job.",
    seller: "omar",
    category: "Engine",
    condition: "like-new",
    price: 1640,
    shippingCost: 30,
    picture: "part-turbo.jpg",
    ago: 3.1,
  },
  {
    title: "Four wheels, 15 by 7",
    words: "One has met a kerb and they are still friends. Tyres are for moving them about only.",
    seller: "samira",
    category: "Wheels",
    condition: "used",
    price: 560,
    picture: "part-wheels.jpg",
    ago: 4.5,
  },
  {
    title: "Wooden steering wheel",
    words: "Smells like 1974. No boss, no rush, no trades.",
    seller: "isaac",
    category: "Interior",
    condition: "used",
    picture: "part-steering-wheel.jpg",
    ago: 6,
  },
  {
    title: "Exhaust, back box only",
    words: "The neighbours asked me to sell it. They are offering to help carry it.",
    seller: "tane",
    category: "Exhaust",
    condition: "new",
    price: 310,
    shippingCost: 35,
    picture: "part-exhaust.jpg",
    ago: 8.3,
  },
  {
    title: "Box of trim clips, mixed",
    words: "About two hundred. The one you need is in there.",
    seller: "priya",
    category: "Body",
    condition: "new",
    price: 12,
    quantity: 5,
    shippingCost: 4.5,
    ago: 9,
  },
  {
    title: "Street map for a 2.0 turbo, 91 octane",
    words: "Smooth off boost, 30 more horses on it. Send me a log and I will trim it to your car.",
    seller: "kenji",
    category: "Electronics",
    type: "software",
    condition: "new",
    price: 249,
    shippingCost: 0,
    picture: "rally-dyno.jpg",
    ago: 10,
  },
  {
    title: "Weekend car, honest miles",
    words: "Drives straight, stops straight, rattles in one place that I can show you.",
    seller: "desmond",
    category: "Cars",
    type: "vehicle",
    condition: "used",
    price: 14800,
    picture: "silver-front.jpg",
    ago: 11,
  },
];

/**
 * The defaults stand before the spread so that a row's own quantity wins, and the derived fields
 * stand after it. `seller`, `ago` and `picture` are taken out first because the record has no such
 * fields. Each call builds new listing objects, with dates that count back from `now`.
 */
export const listings = (now: number): Listing[] =>
  LISTINGS.map(({ seller, ago, picture, ...listing }) => ({
    status: "active",
    quantity: 1,
    ...listing,
    id: idOf(`listing ${listing.title}`),
    sellerId: memberId(seller),
    pictures: picture ? [picture] : [],
    createdAt: now - ago * DAY,
  }));
