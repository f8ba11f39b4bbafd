import { clubId } from "../../backend/world/ids";
import type { Visits } from "../visit";

export const visits: Visits = {
  "/club-chats/[clubId]": { id: () => clubId("night-shift"), as: ["marit", "samira"] },
};
