import type { CruiseRoute } from "./routes.rules";

export const routeTitle = (route: Pick<CruiseRoute, "name"> | null | undefined) => route?.name || "Route";

export const titleCased = (words: string) => words.replace(/(^|\s)\S/g, (first) => first.toUpperCase());

export type StopRole = "start" | "finish" | "between";

export function stopRole(index: number, count: number): StopRole {
  if (index === 0) return "start";
  return index === count - 1 ? "finish" : "between";
}

export const stopName = (index: number, count: number, name = "") =>
  ({ start: "Start", finish: "Finish", between: name || `Stop ${index + 1}` })[stopRole(index, count)];
