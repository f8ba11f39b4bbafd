import {
  carBadges,
  carCardTitle,
  carScreenRead,
  deliveryLabel,
  listedBy,
  parseShopVehicles,
  readListing,
} from "./carListings.rules";
import { firstShopCarsPage, landingTab, nextShopCarsPage, shopCars } from "./shopCars.rules";

test.each([
  [{ price: "18500", tradeConsidered: "true" }, ["OBO", "Trade OK"]],
  [{ price: 18500, acceptsOffers: "false" }, []],
  [{ price: 18500, priceMode: "contact", acceptsOffers: true }, []],
])("a car listing shows the right badges for %j", (car, badges) => expect(carBadges(car)).toEqual(badges));

test("labels leave out what is missing or repeated", () => {
  expect(
    [{ year: "2020", model: "X Sport", trim: "sport" }, { model: "Transport", trim: "Sport" }, null].map(carCardTitle),
  ).toEqual(["2020 X Sport", "Transport Sport", "Vehicle"]);
  expect([deliveryLabel("will_deliver", 1500), deliveryLabel("both", 0)]).toEqual([
    "Will deliver up to 1,500 km",
    "Pickup or delivery",
  ]);
  expect(listedBy({ boothSnapshot: {}, seller: { displayName: "Ann" } })).toMatchObject({
    kind: "member",
    target: null,
    name: "Ann",
  });
});

test("a listing that is gone gives a result, a failed request throws", () => {
  expect(readListing(404, { code: "LISTING_NOT_FOUND" })).toEqual({ kind: "gone", code: "LISTING_NOT_FOUND" });
  expect(readListing(200, { vehicle: { id: "a", isForSale: "true", status: "sold" } })).toEqual({
    kind: "gone",
    code: "NOT_FOR_SALE",
  });
  expect(() => readListing(404, null)).toThrow("The listing didn't load (HTTP 404)");
  expect(() => readListing(200, { vehicle: {} })).toThrow("can't read");
});

test.each([
  [{ listing: "1", ready: true, owner: "a", viewer: "a" }, "garage"],
  [{ listing: "1", ready: true }, "listing"],
  [{ listing: "1", ready: false }, "wait"],
  [{ ready: false }, "garage"],
])("%j opens the page version %s", (opening, read) => expect(carScreenRead(opening)).toBe(read));

test("a shop's cars load in pages without repeats, and its tab waits for them", () => {
  const page = (offset: number, ...ids: string[]) =>
    parseShopVehicles({ vehicles: ids.map((id) => ({ id })), pagination: { offset, total: 1 } });
  const cars = nextShopCarsPage(firstShopCarsPage(page(0, "a", "", "b")), page(3, "b", "c"));
  expect(cars).toMatchObject({ vehicles: [{ id: "a" }, { id: "b" }, { id: "c" }], total: 5, nextOffset: 5 });
  expect(
    [cars, shopCars("loading"), shopCars("ready"), shopCars("skipped")].map((state) => landingTab("for-sale", state)),
  ).toEqual(["for-sale", "wait", null, null]);
  expect(() => parseShopVehicles({ vehicles: [] })).toThrow("can't read");
});
