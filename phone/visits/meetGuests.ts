import type { World } from "../../backend/world/world";
import type { Visits } from "../visit";

const meetNamed = (title: string) => (world: World) => world.meets.find((meet) => meet.title === title)?.id;

export const visits: Visits = {
  "/meet/days/[id]": [
    { id: meetNamed("Escarpment Weekender") },
    { name: "to change", id: meetNamed("Tuesday Tech Nights"), query: () => ({ mode: "change" }) },
    { name: "to leave", id: meetNamed("Tuesday Tech Nights"), query: () => ({ mode: "leave" }) },
  ],
  "/meet/roster/[id]": { id: meetNamed("Skidpad School") },
};
