import { fmtCents, offeringsOf, providerOf, resolveVehiclePriceCents, toBookingShop } from "./offerings.rules";

const provider = {
  id: "s",
  servicePricing: {
    serviceCharges: [
      { id: "on", active: true, flatPriceCents: "x" },
      { id: "unsaid" },
      { id: "off", active: false },
      { active: true },
    ],
    inspectionCharges: [{ id: "look", active: true, feeCents: 4500 }],
    appointmentSettings: { defaultInspectionDurationMins: 45 },
  },
};

test.each([{ serviceProvider: provider }, { data: { provider } }, { data: provider }, provider])(
  "a charge without `active` is listed but can't be booked, in any response format (%#)",
  (body) => {
    expect(offeringsOf(providerOf(body)).map(({ id }) => id)).toEqual(["on", "unsaid", "look"]);
    expect(toBookingShop(providerOf(body))?.offerings).toMatchObject([
      { id: "on", name: "Service", basePriceCents: 0, durationMins: 60 },
      { id: "look", name: "Inspection", basePriceCents: 4500, durationMins: 45 },
    ]);
  },
);

test("the booking bar rounds to whole dollars", () => {
  expect([150, 1_234_500].map(fmtCents)).toEqual(["$2", "$12,345"]);
});

test.each([
  [" bmw ", "m3", 300],
  ["BMW", "M5", 200],
  ["BMW", "320i", 200],
  ["Audi", "M3", 100],
  ["", "", 100],
])("the price for a %j %j is %d", (make, model, cents) => {
  const rows = [
    { make: "BMW", priceCents: 200 },
    { make: "BMW", model: "M3", priceCents: 300 },
    { make: "BMW", model: "M5", priceCents: 1.5 },
    { make: "BMW", model: "M5", priceCents: 900 },
  ];
  expect(resolveVehiclePriceCents(100, rows, { make, model })).toBe(cents);
});
