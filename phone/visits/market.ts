import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/cart": { as: ["imani"] },
  "/checkout": { query: () => ({ cart: "1" }), as: ["imani"] },
  "/escrow": [
    { name: "to explain it" },
    { query: ({ orders }) => ({ tx: orders.find(({ status }) => status === "shipped")?.id }), as: ["imani"] },
  ],
  "/feelers": { as: ["marit", GUEST] },
  "/listing/[id]": { id: ({ listings }) => listings[0]?.id, as: ["imani"] },
  "/market": { as: ["imani", "marit"] },
  "/my-market": { as: ["kenji"] },
  "/orders": { as: ["imani", GUEST] },
  "/sell": { as: ["kenji"] },
};
