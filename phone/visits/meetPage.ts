import { meetId } from "../../backend/world/meets/plan";
import { GUEST, type Visits } from "../visit";

const meet = (title: string) => ({ name: title, id: () => meetId(title) });

export const visits: Visits = {
  "/meet/[id]": [
    { ...meet("Harbourfront Park-Up"), as: ["marit", GUEST] },
    meet("Cars Only Canyon Run"),
    meet("Garage Warming"),
    meet("Quiet Lot"),
    { ...meet("Lakeshore Concours"), as: ["isaac", "samira"] },
  ],
  "/meet/cars/[id]": { id: () => meetId("Harbourfront Park-Up") },
};
