import { clubId } from "../../backend/world/ids";
import { GUEST, type Visits } from "../visit";

const club = (slug: string) => () => clubId(slug);

export const visits: Visits = {
  "/clubs": { as: ["marit", GUEST] },
  "/club/[id]": [
    { id: club("night-shift"), as: ["marit", GUEST] },
    { name: "invited, with a car rule", id: club("flat-four-society"), as: ["kwame"] },
    { name: "open to join", id: club("zentrova-drivers") },
  ],
  "/club/[id]/about": { id: club("old-iron") },
  "/club/[id]/cars": { id: club("night-shift") },
  "/club-applications/[id]": { id: club("night-shift") },
  "/club-application/[id]": {
    id: ({ clubApplications }) => clubApplications[0]?.id,
    query: () => ({ clubId: clubId("night-shift") }),
  },
};
