// The app's routes, and how the check visits each. It reads every file in `visits/`, so an area can add its own.
import { readdirSync } from "node:fs";
import type { World } from "../backend/world/world";
import type { Visit, Visits } from "./visit";

export type Route = { route: string; visits: Visit[] };

const listed = readdirSync("phone/visits").flatMap((file) =>
  Object.entries<Visits[string]>(require(`./visits/${file}`).visits),
);

export const routes: Route[] = readdirSync("src/routes", { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith(".tsx") && !/_layout|\+/.test(file))
  .sort()
  .map((file) => {
    const route = `/${file.replace(/\(tabs\)\/|\/?index\.tsx$|\.tsx$/g, "")}`;
    const visits = listed.flatMap(([name, visits]) => (name === route ? visits : []));
    return { route, visits: visits.length ? visits : [{}] };
  });

for (const [name] of listed)
  if (!routes.some(({ route }) => route === name)) throw new Error(`phone/visits names ${name}, which is no route`);

export function pathOf({ route }: Route, { id, query }: Visit, world: World) {
  function encoded(name: string, value: string | undefined) {
    if (value === undefined) throw new Error(`phone/visits gives no ${name} for ${route}`);
    return encodeURIComponent(value);
  }
  const path = route.replace(/\[\w+\]/, (name) => encoded(name, id?.(world)));
  const pairs = Object.entries(query?.(world) ?? {}).map(([name, value]) => `${name}=${encoded(name, value)}`);
  return pairs.length ? `${path}?${pairs.join("&")}` : path;
}
