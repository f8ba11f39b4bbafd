import type { CoreWorld } from "../world";
import type { StaffRecords } from "./records";

export const staffDemo = (_world: CoreWorld): StaffRecords => ({
  reports: [],
  crashes: [],
  usage: [],
});
