import { carId } from "../../backend/world/garage/garage";
import { memberId } from "../../backend/world/people";
import { GUEST, type Visits } from "../visit";

export const visits: Visits = {
  "/garage": { as: ["marit", "hugo", GUEST] },
  "/car-requests": { as: ["marit", "hugo"] },
  "/vehicle/edit/[id]": { id: () => carId("vanilla") },
  "/vehicle/[id]": [
    { id: () => carId("vanilla") },
    {
      name: "as a visitor",
      id: () => carId("graphite"),
      query: () => ({ owner: memberId("marit"), comments: "1" }),
      as: ["samira", GUEST],
    },
    { name: "as a listing", id: () => carId("plum"), query: () => ({ listing: "1" }) },
  ],
};
