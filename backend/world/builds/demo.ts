import { GARAGES } from "../garage/demo";
import { buildsOf, entriesOf } from "../garage/garage";
import type { BuildRecords } from "./records";

export const buildsDemo = (now: number): BuildRecords => ({
  builds: GARAGES.flatMap((car) => buildsOf(car, now)),
  entries: GARAGES.flatMap((car) => entriesOf(car, now)),
});
