import type { Visits } from "../visit";

export const visits: Visits = {
  "/search": [
    {},
    { name: "with hits", query: () => ({ q: "ra" }) },
    { name: "for shops", query: () => ({ q: "on", tab: "shops" }) },
  ],
};
