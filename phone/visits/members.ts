import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/connections/[id]": { id: ({ members }) => members[0]?.id },
  "/member/[username]": [
    { id: () => "dario", as: ["marit", GUEST] },
    { name: "an organizer", id: () => "lakeside.mornings" },
  ],
};
