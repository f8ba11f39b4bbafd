import { people } from "../people";
import { organizers } from "./organizers";
import type { MemberRecords } from "./records";

/** Follows also depend on clubs, so community.ts adds them. */
export const membersDemo = (now: number): MemberRecords => ({
  members: [...people(now), ...organizers(now)],
  follows: [],
});
