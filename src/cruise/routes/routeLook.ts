import { routePreviewUrl } from "@/ui/places/mapClient";
import { C } from "@/ui/theme";
import { stopRole } from "./labels.rules";
import { type CruiseRoute, storedLine } from "./routes.rules";

const RED = "#ef4444";

const DIFFICULTY_COLOURS = new Map([
  ["easy", C.green],
  ["moderate", C.orange],
  ["hard", RED],
]);

export const difficultyColour = (difficulty: string) => DIFFICULTY_COLOURS.get(difficulty.toLowerCase()) ?? C.fgSubtle;

export const stopColour = (index: number, count: number) =>
  ({ start: C.green, finish: RED, between: C.orange })[stopRole(index, count)];

export const routePicture = (route: CruiseRoute, width: number, height: number) =>
  route.thumbnailUrl ?? routePreviewUrl(route.waypoints, width, height, storedLine(route));
