import type { CoreWorld } from "../world";
import type { CruiseRecords } from "./records";

export const cruiseDemo = (_world: CoreWorld): CruiseRecords => ({});
