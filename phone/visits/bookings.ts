import { GUEST, type Visits } from "../visit";

const WAITING = ["scheduled", "awaiting_shop_confirm", "dropoff_requested", "estimate_sent", "completed"];

export const visits: Visits = {
  "/booking": {
    query: ({ shops: [shop] }) => ({ id: shop?.id, offeringId: shop?.offerings[0]?.id }),
    as: ["marit", GUEST],
  },
  "/booked": { query: ({ serviceJobs: [job] }) => ({ jobId: job?.id, service: job?.title, confirmed: "1" }) },
  "/job/[id]": WAITING.map((name) => ({
    name,
    id: ({ serviceJobs }) => serviceJobs.find(({ status }) => status === name)?.id,
  })),
};
