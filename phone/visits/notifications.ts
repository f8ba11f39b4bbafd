import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/notifs": { as: ["marit", GUEST] },
  "/settings": { as: ["marit", "imani"] },
  "/settings/billing": { as: ["marit", GUEST] },
  "/admin": { as: ["imani", "marit"] },
  "/staff-alert/[id]": {
    id: ({ notifications }) =>
      encodeURIComponent(notifications.findLast(({ type }) => type === "staff_alert")?.id ?? ""),
    as: ["imani", "marit"],
  },
};
