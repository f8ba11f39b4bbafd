import type { CoreWorld } from "../world";
import type { TakeRecords } from "./records";

export const takesDemo = (_world: CoreWorld): TakeRecords => ({});
