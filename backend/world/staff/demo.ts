import type { CoreWorld } from "../world";
import type { StaffRecords } from "./records";

export const staffDemo = (_world: CoreWorld): StaffRecords => ({
  supportTickets: [],
  reports: [],
  crashes: [],
  usage: [],
});
