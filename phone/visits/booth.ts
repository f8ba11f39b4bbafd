import { shopChatId } from "../../backend/world/chat/shopChats";
import { shopId } from "../../backend/world/ids";
import { GUEST, type Visits } from "../visit";

const BRASS_NUT = shopId("brass-nut");

export const visits: Visits = {
  "/my-shop": { as: ["rafael", "marit"] },
  "/business-join": { as: ["marit", "rafael", GUEST] },
  "/shop-inbox/[boothId]": { id: () => BRASS_NUT, as: ["rafael", "wren"] },
  "/shop-chat/[groupId]": {
    id: () => shopChatId("brass-nut", "marit"),
    query: () => ({ shopId: BRASS_NUT }),
    as: ["marit", "rafael"],
  },
  "/navigators": { as: ["imani"] },
  "/navigator/[id]": { id: ({ navigators }) => navigators[0]?.id, as: ["imani"] },
  "/nav-request": { as: ["imani"] },
  "/my-requests": { as: ["imani"] },
};
