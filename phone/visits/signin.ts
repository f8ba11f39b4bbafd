import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/forgot": { as: [GUEST] },
  "/login": { as: [GUEST] },
  "/onboarding": { as: ["wren"] },
  "/signup": { as: [GUEST] },
  "/welcome": { as: [GUEST] },
};
