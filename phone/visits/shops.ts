import { shopId } from "../../backend/world/ids";
import { memberId } from "../../backend/world/people";
import { GUEST, type Visits } from "../visit";

const brassNut = () => shopId("brass-nut");

export const visits: Visits = {
  "/shop/[id]": [
    { id: () => "halden", as: ["marit", GUEST] },
    { name: "unclaimed", id: () => shopId("spring-theory") },
  ],
  "/shop-takes/[id]": { id: brassNut, as: ["marit", "rafael"] },
  "/take-new": [
    {},
    { name: "on a shop", query: () => ({ shop: brassNut() }) },
    {
      name: "to edit",
      query: ({ shopTakes }) => ({
        shop: brassNut(),
        edit: shopTakes.find(({ authorId }) => authorId === memberId("marit"))?.id ?? "",
      }),
    },
  ],
  "/shop-post/[id]": { id: ({ shopPosts }) => shopPosts[1]?.id },
  "/review": { query: () => ({ serviceId: brassNut(), shop: "Brass Nut", service: "Carburettor synchronisation" }) },
};
