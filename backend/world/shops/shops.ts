import { idOf, shopId } from "../ids";
import { memberId } from "../people";
import { type PlaceName, places } from "../places";
import type { Shop, ShopDay, ShopOffering, ShopPost } from "../world";

type Derived = "id" | "slug" | "place" | "sign" | "ownerId" | "staffIds" | "createdAt" | "hours" | "offerings";

type Opened = Omit<Shop, Derived> & {
  owner?: string;
  staff?: string[];
  at: PlaceName;
  open: string;
  services: [
    name: string,
    dollars: number,
    minutes: number,
    category: string,
    byCar?: ShopOffering["vehiclePricing"],
  ][];
  posts?: [daysAgo: number, words: string, picture?: string][];
};

const SHOPS: Opened[] = [
  {
    name: "Brass Nut",
    owner: "rafael",
    category: "Garage",
    summary: "Classics, carburettors, patience. We'll tell you when it isn't worth it, and then do it anyway.",
    cover: "shop-garage.jpg",
    at: "hamilton",
    address: "418 Barton St E",
    phone: "+1 905 555 0142",
    staff: ["gus"],
    email: "desk@brassnut.example",
    website: "brassnut.example",
    gallery: ["shop-service.jpg", "shop-parts.jpg"],
    specialties: ["British classics", "Air-cooled", "Carburettors"],
    certifications: ["Red Seal technician"],
    responseTime: "Within a day",
    priceRange: "$$",
    labourCents: 12_500,
    featured: true,
    established: 1998,
    verified: true,
    open: "tuesday wednesday thursday friday 08:30-17:30 saturday 09:00-13:00",
    services: [
      ["Carburettor synchronisation", 160, 90, "engine_diagnostic"],
      ["Points to electronic ignition", 240, 120, "electrical_diagnostic"],
      ["Pre-purchase inspection, classics", 195, 120, "inspection_pre_purchase"],
      ["Front pads and discs", 420, 120, "brakes", [{ make: "Porsche", priceCents: 68_000 }]],
    ],
    posts: [
      [5.5, "Gideon is selling the brake kit that we fitted for him. We vouch for the discs. @/affiliate/BRAKE4"],
      [
        0.29,
        "Lift two is free on Thursday because a customer decided to sell the car instead. We understand. We had coffee about it.",
        "shop-garage.jpg",
      ],
      [
        16,
        "Winter storage is full. If yours is still outside, come by and we'll at least show you how to do the battery properly.",
      ],
    ],
  },
  {
    name: "Halden",
    category: "Tyres",
    summary: "Tyres, wheels and alignment. Your winter set sleeps here for sixty a season.",
    cover: "shop-tyres.jpg",
    at: "toronto",
    address: "1290 Dupont St",
    phone: "+1 416 555 0177",
    website: "halden.example",
    specialties: ["Winter tyres", "Track alignments"],
    responseTime: "Within an hour",
    priceRange: "$",
    established: 2007,
    verified: true,
    owner: "andre",
    appointments: {
      acceptsBookings: true,
      walkInsWelcome: true,
      cancellationWindowHours: 12,
      cancellationPolicyText: "A call is enough. Somebody always wants your slot in November.",
    },
    open: "monday tuesday wednesday thursday friday 08:00-18:00 saturday 08:00-16:00",
    services: [
      ["Seasonal change, on rims", 70, 30, "tires"],
      ["Four-wheel alignment", 140, 60, "suspension"],
      ["Wheel straightening, each", 95, 60, "tires"],
      ["Brake check", 0, 30, "brakes"],
    ],
    posts: [
      [
        2.2,
        "Below seven degrees your summer tyres are hockey pucks. We have slots until nine tonight and a heated waiting room.",
        "shop-tyres.jpg",
      ],
    ],
  },
  {
    name: "Quench",
    category: "Car wash",
    summary: "Self-serve bays, soft water, warm hose in winter.",
    cover: "shop-wash.jpg",
    at: "toronto",
    address: "77 Carlaw Ave",
    established: 2015,
    open: "monday tuesday wednesday thursday friday saturday sunday 06:00-23:00",
    services: [["Underbody rinse", 12, 10, "detailing"]],
  },
  {
    name: "Amber Skin",
    category: "Wraps",
    summary: "Colour change, paint protection, and the courage to say no to chrome.",
    cover: "shop-wraps.jpg",
    at: "toronto",
    address: "35 Geary Ave",
    phone: "+1 416 555 0119",
    established: 2018,
    verified: true,
    owner: "ana",
    open: "monday tuesday wednesday thursday friday 09:00-18:00",
    services: [
      ["Full wrap, from", 3200, 1440, "bodywork"],
      ["Front protection film", 1450, 480, "bodywork"],
    ],
    posts: [
      [
        1.25,
        "It came in grey and asked to be seen from space. Orange it is. Best three days of the year.",
        "shop-wraps.jpg",
      ],
    ],
  },
  {
    name: "Second Lap",
    category: "Café",
    summary: "Coffee for people who parked where they can see the car.",
    cover: "shop-cafe.jpg",
    at: "toronto",
    address: "902 Queen St E",
    established: 2020,
    verified: true,
    owner: "dario",
    open: "tuesday wednesday thursday friday 07:00-17:00 saturday sunday 08:00-17:00",
    services: [["Private morning, up to 30 cars", 400, 180, "other"]],
    posts: [
      [
        0.4,
        "Cinnamon buns at eight, sold out at eight twenty. The kerb outside is reserved for anything built before 1980, or anything with a good story.",
        "shop-cafe.jpg",
      ],
      [9.6, "Someone left a distributor cap on table four. It's in the cake display until you collect it."],
    ],
  },
  {
    name: "Pull Lab",
    category: "Dyno",
    summary: "Honest numbers, printed. Bring a log, leave with a better one.",
    cover: "rally-dyno.jpg",
    at: "mississauga",
    address: "5410 Timberlea Blvd",
    phone: "+1 905 555 0163",
    established: 2012,
    verified: true,
    owner: "omar",
    open: "wednesday thursday friday 10:00-19:00 saturday 10:00-17:00",
    services: [
      ["Three pulls and a printout", 120, 45, "tuning"],
      ["Custom map", 750, 300, "tuning"],
    ],
    posts: [[4.5, "We don't round up. People keep asking if we round up."]],
  },
  {
    name: "Cogwheel Lane",
    category: "Parts",
    summary: "New old stock, good used, and a counter man who knows the part number by the noise you make.",
    cover: "shop-parts.jpg",
    at: "montreal",
    address: "2210 rue Iberville",
    established: 1989,
    open: "monday tuesday wednesday thursday friday 08:00-17:00",
    services: [["Parts search", 25, 30, "other"]],
  },
  {
    name: "North Lift",
    category: "Service",
    summary: "Everyday service with the bay door open, so you can watch and ask.",
    cover: "shop-service.jpg",
    at: "edmonton",
    address: "10320 124 St NW",
    phone: "+1 780 555 0108",
    established: 2011,
    verified: true,
    owner: "tane",
    open: "monday tuesday wednesday thursday friday 07:30-17:00",
    services: [
      ["Oil and filter", 89, 40, "oil_change"],
      ["Winter check", 59, 30, "inspection_safety"],
    ],
    posts: [[5.3, "Free battery tests all week. Last year we saved 61 mornings."]],
  },
  {
    name: "Velvet Row",
    owner: "nadia",
    category: "Trim",
    summary: "Seats, headliners, soft tops. Original patterns kept in a drawer from 1962.",
    cover: "shop-trim.jpg",
    at: "montreal",
    address: "6650 rue Saint-Hubert",
    phone: "+1 514 555 0135",
    established: 1962,
    verified: true,
    open: "tuesday wednesday thursday friday 09:00-17:00",
    services: [
      ["Headliner", 620, 480, "other"],
      ["Seat repair, per panel", 140, 120, "other"],
    ],
    posts: [[7, "Before you throw out the old cover: bring it. It's the only pattern that ever fits."]],
  },
  {
    name: "Ohmstead",
    owner: "priya",
    category: "Electrics",
    summary: "Looms, gremlins and battery conversions.",
    cover: "shop-electrics.jpg",
    at: "toronto",
    address: "140 Sterling Rd",
    established: 2022,
    verified: true,
    open: "monday tuesday wednesday thursday 10:00-18:00",
    services: [
      ["Parasitic drain hunt", 150, 90, "electrical_diagnostic"],
      ["Conversion consultation", 90, 60, "electrical_diagnostic"],
    ],
    posts: [[3.6, "It was the glovebox light. It's always the glovebox light."]],
  },
  {
    name: "Mirror Yard",
    owner: "desmond",
    category: "Detailing",
    summary: "One car a day. Two buckets, always.",
    cover: "shop-detailing.jpg",
    at: "london",
    address: "51 Adelaide St S",
    phone: "+1 519 555 0190",
    mobile: true,
    priceRange: "$$$",
    established: 2017,
    verified: true,
    open: "monday tuesday wednesday thursday friday 08:00-18:00",
    services: [
      ["Two-step correction", 890, 960, "detailing"],
      ["Interior, with a toothbrush", 260, 300, "detailing"],
    ],
    posts: [
      [
        6.2,
        "A customer asked what I use for a shine like this. Patience, and then, afterwards, a beer.",
        "shop-detailing.jpg",
      ],
    ],
  },
  {
    name: "Spring Theory",
    category: "Suspension",
    summary: "Corner weights, coilovers, squeaks. Listed by members.",
    cover: "shop-suspension.jpg",
    at: "vancouver",
    address: "1188 Franklin St",
    established: 2014,
    open: "monday tuesday wednesday thursday friday 09:00-17:30",
    services: [["Corner weighting", 220, 120, "suspension"]],
  },
];

const DAY = 24 * 3_600_000;

const slugOf = (name: string) => name.toLowerCase().replace(/ /g, "-");

/** Turns "monday tuesday 08:00-17:00 saturday 09:00-13:00" into hours by day. */
function hoursOf(open: string) {
  const hours: Record<string, ShopDay> = {};
  for (const [, days = "", from = "", to = ""] of open.matchAll(/([a-z ]+) (\d\d:\d\d)-(\d\d:\d\d)/g)) {
    for (const day of days.trim().split(" ")) hours[day] = { open: from, close: to };
  }
  return hours;
}

export const shops = (now: number): Shop[] =>
  SHOPS.map(({ owner, staff = [], at, open, services, posts, ...shop }, n) => {
    const slug = slugOf(shop.name);
    return {
      ...shop,
      id: shopId(slug),
      slug,
      ownerId: owner && memberId(owner),
      staffIds: staff.map(memberId),
      sign: `shop-${slug}.png`,
      place: places[at],
      hours: hoursOf(open),
      // A shop without an owner has nobody to answer a booking.
      offerings: (owner ? services : []).map(([name, dollars, minutes, category, vehiclePricing]) => ({
        id: idOf(`offering ${slug} ${name}`),
        kind: /inspection/.test(name) ? "inspection" : "service",
        name,
        category,
        vehiclePricing,
        cents: dollars * 100,
        minutes,
        instantBook: minutes <= 90,
        active: true,
      })),
      ...(owner && { appointments: { acceptsBookings: true, ...shop.appointments } }),
      views: 1284 - n * 97,
      createdAt: now - (700 - n * 31) * DAY,
    };
  });

export const shopPosts = (now: number): ShopPost[] =>
  SHOPS.flatMap(({ name, posts = [] }) =>
    posts.map(([ago, words, picture], n) => ({
      id: idOf(`shop post ${name} ${posts.length - n}`),
      shopId: shopId(slugOf(name)),
      words,
      pictures: picture ? [picture] : [],
      createdAt: now - ago * DAY,
    })),
  );
