/*
 * Supplies the demo's trade around the listings: offers, a cart, orders and feelers. Each table
 * holds only what differs between its rows, and the function below it adds ids, members and dates.
 * Records refer to listings by hashing "listing" and the title again, so those words must match
 * the listing's title to the letter. Except for the cart, which has no dates, everything is dated
 * back from the `now` passed in.
 */
import { idOf } from "../ids";
import { memberId } from "../people";
import type { CartItem, Feeler, Offer, Order } from "./records";

/**
 * In milliseconds, as `now` has to be.
 */
const DAY = 24 * 3_600_000;

/** Offers on Kenji's coilovers. */
const OFFERS: [buyer: string, amount: number, status: Offer["status"]][] = [
  ["luc", 640, "pending"],
  ["sofia", 700, "pending"],
  ["finn", 520, "countered"],
  ["dario", 480, "rejected"],
];

/**
 * The offers are 0.1 day apart, from 2.4 hours ago for the first to 9.6 hours for the fourth. That
 * keeps them all younger than the coilovers, which were listed 0.6 day ago; a sixth row would
 * reach that moment. The id is made from the buyer alone, so a buyer can have only one row here.
 */
export const offers = (now: number): Offer[] =>
  OFFERS.map(([buyer, amount, status], n) => ({
    id: idOf(`offer of ${buyer}`),
    listingId: idOf("listing Coilovers, one summer old"),
    buyerId: memberId(buyer),
    amount,
    status,
    createdAt: now - (n + 1) * 0.1 * DAY,
  }));

/** Imani's cart. */
export const cartItems = (): CartItem[] => [
  {
    id: idOf("cart clips"),
    memberId: memberId("imani"),
    listingId: idOf("listing Box of trim clips, mixed"),
    quantity: 2,
  },
];

/** Imani's orders from Kenji, one in each state. The last one has been paid out to him. */
const ORDERS: [title: string, dollars: number, picture: string, status: Order["status"], daysAgo: number][] = [
  ["Rear brake discs, new in the box", 180, "part-brakes.jpg", "paid", 0.5],
  ["Steering wheel, 350 mm", 240, "part-steering-wheel.jpg", "shipped", 3],
  ["Stainless back box", 295, "part-exhaust.jpg", "delivered", 9],
  ["Passenger seat, no rails", 150, "part-seat.jpg", "cancelled", 12],
  ["Winter wheels, set of four", 480, "part-wheels.jpg", "delivered", 30],
];

/**
 * The table is in whole dollars, but an order is priced in cents. For the brake discs at 180
 * dollars, goods are 18000 and shipping is 2000. Tax is 13 percent of both: 200 dollars times 13
 * gives 2600 cents, with no division and so no rounding. Each order gets a purchase id of its own,
 * made from its title, so titles must differ.
 */
export const orders = (now: number): Order[] =>
  ORDERS.map(([title, dollars, picture, status, daysAgo], n) => {
    // Kept in a variable because the shipping and confirmation dates below are counted forward
    // from it.
    const createdAt = now - daysAgo * DAY;
    // A delivered order was shipped too, so it also needs a shipment. Paid and cancelled ones have
    // none.
    const isSent = status === "shipped" || status === "delivered";
    // Shipping comes one day after the order and confirmation five days after it. The back box,
    // ordered 9 days ago, was thus shipped 8 days ago and confirmed 4 days ago. A shipped row must
    // be at least 1 day old and a delivered one at least 5, or these dates would lie in the
    // future. The tracking number contains the row's position, which keeps the numbers apart but
    // changes them when rows move.
    return {
      id: idOf(`order ${title}`),
      purchaseId: idOf(`purchase ${title}`),
      listingId: idOf(`listing ${title}`),
      buyerId: memberId("imani"),
      sellerId: memberId("kenji"),
      title,
      picture,
      quantity: 1,
      goods: dollars * 100,
      shipping: 2000,
      tax: (dollars + 20) * 13,
      status,
      shipment: isSent
        ? { trackingNumber: `NL40017${n}2291CA`, carrier: "Northline", shippedAt: createdAt + DAY }
        : undefined,
      confirmedAt: status === "delivered" ? createdAt + 5 * DAY : undefined,
      createdAt,
    };
  });

/**
 * A feeler as it is written by hand. `interested` keeps its type but holds usernames here, not
 * ids, until `feelers` converts them.
 */
type Floated = Omit<Feeler, "id" | "ownerId" | "createdAt"> & { owner: string };

/**
 * The position of a row sets its age, so the newest comes first and a row put in between makes the
 * later ones older. The title sets the id and must be unique.
 */
const FEELERS: Floated[] = [
  {
    owner: "luc",
    kind: "parts",
    title: "Gravel wheels, five of them",
    words: "Gold, straight, scratched. I only need them twice a year and the garage is full.",
    price: 650,
    pictures: ["rally-wheel.jpg"],
    interested: ["finn", "jonas", "tomasz"],
  },
  {
    owner: "oskar",
    kind: "vehicle",
    title: "The wagon, maybe",
    words: "The children have left and took their luggage. I am not sure yet, so talk me into it.",
    price: 9500,
    car: { year: 2006, make: "Volvo", model: "V70" },
    pictures: ["slate-front.jpg", "slate-rear.jpg"],
    interested: ["imani", "pete", "nadia", "callum", "hana"],
  },
  {
    owner: "sofia",
    kind: "parts",
    title: "MX-5 hardtop, no hardware",
    words: "It has hung from the ceiling for three winters. No idea what these go for now.",
    pictures: [],
    interested: ["dario"],
  },
];

/**
 * Ages are two days apart and start at 0.3 day, so the three rows are 0.3, 2.3 and 4.3 days old.
 * `owner` and `interested` are taken out of the spread because both are usernames that have to
 * become member ids.
 */
export const feelers = (now: number): Feeler[] =>
  FEELERS.map(({ owner, interested, ...feeler }, n) => ({
    ...feeler,
    id: idOf(`feeler ${feeler.title}`),
    ownerId: memberId(owner),
    interested: interested.map(memberId),
    createdAt: now - (n * 2 + 0.3) * DAY,
  }));
