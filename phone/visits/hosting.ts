import { meetId } from "../../backend/world/meets/plan";
import { DEMO_CLAIM_TOKEN } from "../../backend/world/payments/demo";
import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/host-meet": { as: ["marit", "imani"] },
  "/meet/edit/[id]": [
    { name: "one date", id: () => meetId("Skidpad School") },
    { name: "several dates", id: () => meetId("Tuesday Tech Nights"), as: ["isaac"] },
  ],
  "/meet/manage/[id]": [
    { name: "ticketed", id: () => meetId("Lakeshore Concours") },
    { name: "free", id: () => meetId("Garage Warming") },
  ],
  "/ticket-claim/[token]": { id: () => DEMO_CLAIM_TOKEN, as: ["marit", GUEST] },
};
