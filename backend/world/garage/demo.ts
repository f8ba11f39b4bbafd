import { classics } from "./classics";
import { dirt } from "./dirt";
import { carOf } from "./garage";
import type { GarageRecords } from "./records";
import { street } from "./street";

export const GARAGES = [...classics, ...street, ...dirt];

export const garageDemo = (now: number): GarageRecords => ({
  cars: GARAGES.map((car) => carOf(car, now)),
});
