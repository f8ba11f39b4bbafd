import { meets } from "./meets";
import type { MeetRecords } from "./records";

export const meetsDemo = (now: number): MeetRecords => ({
  meets: meets(now),
});
