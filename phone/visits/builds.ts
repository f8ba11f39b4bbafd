import { buildId } from "../../backend/world/garage/garage";
import type { World } from "../../backend/world/world";
import { GUEST, type Visits } from "../visit";

const id = () => buildId("vanilla");
const entryId = ({ entries }: World) => entries.find((entry) => entry.buildId === id() && entry.fitted)?.id;

export const visits: Visits = {
  "/build/[id]": [
    { id, as: ["marit", "chidi", GUEST] },
    { id, name: "on its parts", query: () => ({ tab: "mods" }) },
  ],
  "/build/edit/[id]": { id },
  "/journal-new": [
    { query: () => ({ buildId: id() }) },
    { name: "to edit", query: (world) => ({ buildId: id(), entryId: entryId(world) }) },
  ],
  "/journey/[id]": { id: entryId, as: ["marit", "chidi", GUEST] },
  "/parts/[slug]": { id: () => "ashgrove-titanium-cat-back-exhaust" },
  "/photo-post-new": { query: () => ({ buildId: id() }) },
};
