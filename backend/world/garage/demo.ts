import { idOf, shopId } from "../ids";
import { memberId } from "../people";
import { classics } from "./classics";
import { dirt } from "./dirt";
import { carOf, type Garaged } from "./garage";
import type { Car, CarRequest, GarageRecords } from "./records";
import { street } from "./street";

const DAY = 24 * 3_600_000;

const winterCar: Garaged = {
  key: "winter",
  owner: "samira",
  year: 2009,
  make: "Toyota",
  model: "Corolla",
  color: "Grey",
  mileage: 288_400,
  description: "The winter car. Nobody at Night Shift needs to know.",
  roles: ["winter_beater"],
  hidden: true,
  ago: 410,
};

export const GARAGES = [...classics, ...street, ...dirt, winterCar];

/** Cars that are for sale or hidden, by their key. */
const SETTINGS: Record<string, Partial<Car>> = {
  graphite: { mileagePrivate: true },
  cobalt: {
    askingPrice: 38_500,
    sale: {
      listingDescription:
        "Head gasket done under the recall, winter wheels included. Something has to go, and the others were here first.",
      tradeConsidered: true,
      deliveryOption: "both",
      deliveryRadius: 150,
    },
  },
  plum: {
    askingPrice: 11_900,
    sale: {
      shopId: shopId("halden"),
      listingDescription: "Serviced here since new, with every receipt.",
      deliveryOption: "pickup_only",
    },
  },
  s13: {
    askingPrice: 0,
    sale: {
      shopId: shopId("pull-lab"),
      listingDescription: "Comes with its dyno sheets and a spare set of rear wheels.",
      tradeConsidered: true,
    },
  },
};

const carRequests = (now: number) => {
  const request = (
    ago: number,
    car: Pick<CarRequest, "make" | "model" | "status"> & Partial<CarRequest>,
  ): CarRequest => ({
    id: idOf(`car request ${car.model}`),
    memberId: memberId("marit"),
    vehicleType: "car",
    createdAt: now - ago * DAY,
    ...(car.status !== "open" && { resolvedAt: now - (ago - 2) * DAY }),
    ...car,
  });
  return [
    request(2, { make: "Lancia", model: "Fulvia", year: 1971, trim: "1.3 S", status: "open" }),
    request(40, { make: "Subaru", model: "Vivio", year: 1996, status: "added" }),
    request(75, {
      vehicleType: "motorcycle",
      make: "Honda",
      model: "Motocompo",
      status: "declined",
      resolutionNote: "The catalog has no two-wheelers yet, even those that fit in a boot.",
    }),
  ];
};

export const garageDemo = (now: number): GarageRecords => ({
  removedCars: [],
  cars: GARAGES.map((car) => ({ ...carOf(car, now), ...SETTINGS[car.key] })),
  carRequests: carRequests(now),
});
