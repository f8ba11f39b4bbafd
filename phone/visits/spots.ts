import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/claim/[code]": { id: ({ spottings }) => spottings[0]?.code, as: ["jonas", GUEST] },
  "/spot/[id]": { id: ({ spots }) => spots[0]?.id, as: ["marit", GUEST] },
  "/spot-new": [{}, { name: "to edit", query: ({ spots }) => ({ id: spots[0]?.id }) }],
  "/spotting/[id]": { id: ({ spottings }) => spottings[0]?.id, as: ["marit", "imani"] },
};
