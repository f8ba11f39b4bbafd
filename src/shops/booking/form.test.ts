import { bookedPrice, chosenCardId, confirmLabel, quoteOf, slotDays } from "./form.rules";
import type { BookingOffering } from "./offerings.rules";

test.each<[Partial<BookingOffering>, number, string, object]>([
  [{ basePriceCents: 0 }, 300, "Book Free — Authorize $5.00 Hold", { price: "$5.00", priceLabel: "No-show hold" }],
  [{}, 9000, "Book And Pay", { price: "—", priceLabel: "Total" }],
  [{ kind: "inspection_charge" }, 0, "Book And Pay", { price: "$80.00", priceLabel: "Diagnostic fee" }],
])("for the offering %j with a discount of %d, the button says %j", (change, discount, label, booked) => {
  const offering: BookingOffering = {
    id: "o",
    name: "",
    kind: "service_charge",
    basePriceCents: 8000,
    durationMins: 60,
    instantBook: true,
    ...change,
  };
  const quote = quoteOf(offering, null, { make: "", model: "" }, discount);
  expect([confirmLabel(quote, true), bookedPrice(quote)]).toEqual([label, booked]);
});

test("slots around midnight are grouped by the device's days and sorted within each", () => {
  const at = (day: number, hour: number) => ({ startAt: new Date(2026, 5, day, hour, 30).toISOString() });
  expect(slotDays([at(1, 23), at(2, 0), at(1, 9)])).toEqual([
    { day: "2026-06-01", slots: [at(1, 9), at(1, 23)] },
    { day: "2026-06-02", slots: [at(2, 0)] },
  ]);
});

test.each([
  [{ id: "gone" }, "a"],
  [{ id: "b", saved: { id: "unlisted", known: ["a", "b"] } }, "b"],
  [{ id: "b", saved: { id: null, known: ["a", "b"] } }, "c"],
])("with the choice %j, the card %s is charged", (choice, id) => {
  expect(chosenCardId([{ id: "a" }, { id: "b" }, { id: "c" }], choice)).toBe(id);
});
