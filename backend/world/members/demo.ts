import { people } from "../people";
import { organizers } from "./organizers";
import type { MemberRecords } from "./records";

/** Who follows whom depends on the clubs too: see community.ts. */
export const membersDemo = (now: number): MemberRecords => ({
  members: [...people(now), ...organizers(now)],
  follows: [],
});
