import { lobbyId } from "../../backend/world/cruise/demo";
import { routeId } from "../../backend/world/cruise/routes";
import { GUEST, type Visits } from "../visit";

const id = () => routeId("Coffee Run to Barton Street");

export const visits: Visits = {
  "/cruise": [
    { as: ["marit", GUEST] },
    { name: "to pick", query: () => ({ pickForLobby: lobbyId("Sunday Coffee Convoy") }) },
  ],
  "/cruise/[id]": { id, as: ["marit", "wren"] },
  "/cruise/edit/[id]": { id },
  "/cruise/ride/[id]": { id },
};
