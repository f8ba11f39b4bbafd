import type { CoreWorld } from "../world";
import type { SpotRecords } from "./records";

export const spotsDemo = (_world: CoreWorld): SpotRecords => ({});
