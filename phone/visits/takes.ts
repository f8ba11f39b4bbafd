import { memberId } from "../../backend/world/people";
import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/car/[modelSlug]": { id: () => "volkswagen-golf", as: ["marit", GUEST] },
  "/car-take-new": [
    {},
    { name: "on a car", query: () => ({ make: "Datsun", model: "510", year: "1972" }) },
    {
      name: "to edit",
      query: ({ takes }) => ({ edit: `${takes.find(({ authorId }) => authorId === memberId("marit"))?.id}` }),
    },
  ],
};
