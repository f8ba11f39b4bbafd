import { meetId } from "../../backend/world/meets/plan";
import { recapId } from "../../backend/world/participation/demo";
import { memberId } from "../../backend/world/people";
import { GUEST, type Visits } from "../visit";

const concours = () => meetId("Lakeshore Concours");
const STATION = "Last Call at the Station";

export const visits: Visits = {
  "/meet-review": {
    query: () => ({ meetId: meetId("Lakeside Sunrise"), title: "Lakeside Sunrise", hostName: "Lakeside Mornings" }),
  },
  "/meet/apply/[id]": ["driver", "vendor", "sponsor"].map((kind) => ({
    name: kind,
    id: concours,
    query: () => ({ kind }),
    as: ["samira"],
  })),
  "/meet/checkin/[id]": { id: concours },
  "/organizer-claim": {
    query: () => ({ id: memberId("escarpment.runs"), name: "Escarpment Runs" }),
    as: ["marit", GUEST],
  },
  "/recap/[id]": { id: () => recapId(STATION, "marit"), as: ["marit", "samira", GUEST] },
  "/recap-new": {
    query: ({ meetRecaps }) => {
      const recap = meetRecaps.find(({ id }) => id === recapId(STATION, "marit"));
      return { meetId: recap?.meetId, night: recap?.night, recapId: recap?.id };
    },
  },
};
