import { meetId } from "../../backend/world/meets/plan";
import type { Visits } from "../visit";

export const visits: Visits = {
  "/meet/edit/[id]": [
    { name: "one date", id: () => meetId("Skidpad School") },
    { name: "several dates", id: () => meetId("Tuesday Tech Nights"), as: ["isaac"] },
  ],
};
