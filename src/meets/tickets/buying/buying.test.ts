import { daysOf } from "../../dates/multiDay.rules";
import { readTicketInfo } from "../tickets.rules";
import { draftOf, orderObstacle, orderOf } from "./order.rules";
import { dayStatus, saleOf, ticketButton } from "./sale.rules";

const oneDay = { id: "m", date: "2031-05-03" };
const twoDays = {
  id: "m",
  audiences: { driver: true, spectator: true },
  days: [
    { id: "sat", date: "2031-05-03" },
    { id: "sun", date: "2031-05-04" },
  ],
};
const infoOf = (tiers: object[], more = {}) =>
  readTicketInfo({ ticketingEnabled: true, ticketPrice: 10, tiers, ...more });

const GONE = { capacity: 5, sold: 5 };
const saturday = { id: "sat-1", scope: "day", dayId: "sat", price: 20 };
const pass = { id: "pass", scope: "pass", price: 30 };

test.each([
  [[saturday, pass], {}, "Get a ticket · from $20.00"],
  [[saturday, pass], { userAccess: { dayIds: ["sat"] } }, "Get another ticket · from $20.00"],
  [[saturday, pass], { userAccess: { pass: true } }, "You’re in · see your tickets"],
  [[saturday, pass], { multiDay: { days: twoDays.days, pricingModel: "pass" } }, "Get a pass · from $30.00"],
  [[{ ...saturday, ...GONE }, pass], {}, "Get a pass · from $30.00"],
  [[{ ...saturday, ...GONE }], {}, "Sold out for May 3, 2031"],
  [
    [
      { ...pass, audience: "driver" },
      { ...saturday, audience: "spectator" },
    ],
    {},
    "Get a ticket · from $20.00",
  ],
  [
    [{ ...pass, audience: "spectator" }],
    { userAccess: { dayIds: ["sun"], audience: "driver" } },
    "Tickets not on sale for this day",
  ],
])("Saturday's button with the tiers %j and %j is labelled %s", (tiers, more, label) => {
  expect(ticketButton(saleOf(twoDays, infoOf(tiers, more)), daysOf(twoDays)[0]).label).toBe(label);
});

test("on Sunday, tickets for Saturday are no longer on sale", () => {
  jest.useFakeTimers({ now: new Date("2031-05-04T14:00:00Z") });
  const sale = saleOf(twoDays, infoOf([saturday, pass], { userAccess: { dayIds: ["sun"] } }));
  const [sat, sun] = daysOf(twoDays);
  expect([sat, sun].map((day) => day && dayStatus(sale, day))).toEqual(["", "✓ Ticket"]);
  expect(ticketButton(sale, sat).label).toBe("You’re in · see your tickets");
  expect(sale.audienceTiers.map(({ id }) => id)).toEqual(["pass"]);
  jest.useRealTimers();
});

test("when the selected tier sells out, the others can still be selected", () => {
  const sale = saleOf(oneDay, infoOf([{ id: "a", ...GONE }, { id: "b" }]), { tierId: "a" });
  expect(sale.soldOut).toBe(false);
  expect(draftOf(oneDay, sale).bounds.max).toBe(0);
  expect(saleOf(oneDay, infoOf([{ id: "a", ...GONE }])).soldOut).toBe(true);
});

test("the badge shows the event's lowest price, whatever is selected", () => {
  const info = infoOf([
    { ...pass, audience: "driver" },
    { id: "look", scope: "pass", price: 10, audience: "spectator" },
  ]);
  for (const chosen of [{}, { tierId: "pass" }]) expect(saleOf(twoDays, info, chosen).priceBadge).toBe("From $10.00");
});

test("the quantity stays between the tier's minimum and the remaining tickets", () => {
  const sale = saleOf(oneDay, infoOf([{ id: "a", minPerOrder: 2, capacity: 10, sold: 6 }]));
  expect([undefined, 3, 9].map((quantity) => draftOf(oneDay, sale, { quantity }).quantity)).toEqual([2, 3, 4]);
});

test("the only tier isn't selected for a spectator when it is for drivers", () => {
  const sale = saleOf(twoDays, infoOf([{ ...pass, audience: "driver" }]), { audience: "spectator" });
  expect(sale.tier).toBeUndefined();
  expect(orderObstacle(sale, draftOf(twoDays, sale))).not.toBeNull();
});

test("add-ons for another day or audience are neither counted nor sent", () => {
  const addOns = [
    { id: "poster", priceCents: 500 },
    { id: "brunch", priceCents: 900, dayId: "sun" },
    { id: "seat", priceCents: 700, audience: "spectator" },
  ];
  const sale = saleOf(twoDays, infoOf([saturday], { addOns }));
  const draft = draftOf(twoDays, sale, { quantity: 2, addOnQty: { poster: 1, brunch: 1, seat: 1 } });
  expect(draft.total).toBe(45);
  expect(orderOf(twoDays, sale, draft)).toMatchObject({
    quantity: 2,
    audience: "driver",
    addOns: [{ id: "poster", qty: 1 }],
  });
});

test.each([
  [{ vehicleAttach: "quick" }, "driver", "Pick the car you are bringing first"],
  [{ vehicleAttach: "quick" }, "spectator", undefined],
  [{ vehicleRestriction: { carsOnly: true } }, "driver", "Pick an eligible car from your garage first"],
  [
    { vehicleRestriction: { carsOnly: true } },
    "spectator",
    "This event is cars only — every ticket comes with an eligible car.",
  ],
] as const)("at %j, a %s without a car sees: %s", (more, audience, words) => {
  const meet = { ...twoDays, ...more };
  const sale = saleOf(meet, infoOf([pass]), { audience });
  expect(orderObstacle(sale, draftOf(meet, sale))?.words).toBe(words);
});
