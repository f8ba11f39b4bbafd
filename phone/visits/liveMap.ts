import { lobbyId } from "../../backend/world/cruise/demo";
import { GUEST, type Visits } from "../visit";

const lobby = (name: string) => ({ name, id: () => lobbyId(name) });

export const visits: Visits = {
  "/cruise/live/[id]": [
    { name: "the open map", id: () => "live", as: ["imani", GUEST] },
    lobby("Night Shift Noodle Run"),
    lobby("Sunday Coffee Convoy"),
    lobby("Mazdas Only"),
  ],
};
