import type { CoreWorld } from "../world";
import { jobs } from "./jobs";
import type { BookingRecords } from "./records";

export const bookingsDemo = ({ now }: CoreWorld): BookingRecords => ({
  jobs: jobs(now),
  serviceJobs: [],
  promoCodes: [],
  calendarFeeds: [],
});
