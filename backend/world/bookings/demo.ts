import type { CoreWorld } from "../world";
import { jobs } from "./jobs";
import { carRequests, navigators } from "./navigators";
import type { BookingRecords } from "./records";
import { promoCodes, serviceJobs } from "./serviceJobs";

export const bookingsDemo = (core: CoreWorld): BookingRecords => ({
  jobs: [...jobs(core.now), ...carRequests(core.now)],
  navigators: navigators(),
  serviceJobs: serviceJobs(core),
  promoCodes: promoCodes(core.now),
  calendarFeeds: [],
});
