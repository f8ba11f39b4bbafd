import { memberId } from "../../backend/world/people";
import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/meets": { as: ["marit", GUEST] },
  "/weekend": { as: ["marit", GUEST] },
  "/attended/[id]": {
    id: ({ meets }) =>
      meets.find(({ going }) => going.some((place) => place.memberId === memberId("marit") && place.checkIn))?.id,
  },
};
