import { Hono } from "hono";
import type { Found } from "./gazetteer";
import { drawMap } from "./picture";
import { metresBetween, nearest, type Point, search } from "./search";

// Stands in for the map provider: true to place, drawn simply.

const idOf = ({ kind, name }: Found) => `${kind}.${name.length}${name.charCodeAt(0)}`;

function toFeature(place: Found) {
  const { kind, name, lat, lng, house, address, code, within } = place;
  const own = house ? `${house} ${name}` : [name, address].filter(Boolean).join(", ");
  return {
    id: idOf(place),
    type: "Feature",
    place_type: [kind],
    relevance: 1,
    text: name,
    place_name: [own, ...within.map((area) => area.name)].join(", "),
    center: [lng, lat],
    ...(house && { address: house }),
    properties: { ...(address && { address }), ...(code && { short_code: code }) },
    ...(code && { short_code: code }),
    context: within.map((area) => ({ id: idOf(area), text: area.name, ...(area.code && { short_code: area.code }) })),
  };
}

function readPoint(pair = ""): Point | undefined {
  const [lng, lat] = pair.split(",").map(Number);
  return Number.isFinite(lat) && Number.isFinite(lng) ? { lat: Number(lat), lng: Number(lng) } : undefined;
}

const BEND = 0.06;

/** From stop to stop, swinging a little to one side and the other, as roads do. */
function roadThrough(stops: Point[]) {
  const [start, ...rest] = stops.map(({ lat, lng }) => [lng, lat] as const);
  if (!start) return [];
  let [fromLng, fromLat] = start;
  const line: [number, number][] = [[fromLng, fromLat]];
  for (const [toLng, toLat] of rest) {
    const [across, up] = [toLng - fromLng, toLat - fromLat];
    for (let step = 1; step < 16; step++) {
      const way = step / 16;
      const aside = BEND * Math.sin(way * Math.PI * 2) * Math.sin(way * Math.PI);
      line.push([fromLng + across * way - up * aside, fromLat + up * way + across * aside]);
    }
    line.push([toLng, toLat]);
    [fromLng, fromLat] = [toLng, toLat];
  }
  return line;
}

export const maps = new Hono()
  .use(async (c, next) => {
    if (!c.req.query("access_token")) return c.json({ message: "Not Authorized - No Token" }, 401);
    await next();
  })
  .get("/geocoding/v5/mapbox.places/:file", (c) => {
    const words = c.req.param("file").replace(/\.json$/, "");
    const kinds = (c.req.query("types") ?? "address,poi,place,region,country").split(",");
    const point = /^-?[\d.]+,-?[\d.]+$/.test(words) ? readPoint(words) : undefined;
    const found = point
      ? [nearest(point, kinds)].filter((place) => place !== undefined)
      : search(words, kinds, readPoint(c.req.query("proximity")));
    const features = found.slice(0, Number(c.req.query("limit") ?? 5)).map(toFeature);
    return c.json({ type: "FeatureCollection", query: [words], features });
  })
  .get("/directions/v5/mapbox/driving/:points", (c) => {
    const stops = c.req.param("points").split(";").map(readPoint);
    const good = stops.filter((stop) => stop !== undefined);
    if (good.length < 2 || good.length !== stops.length || good.length > 25) {
      return c.json({ code: "InvalidInput", message: "Give between 2 and 25 coordinates." }, 422);
    }
    const coordinates = roadThrough(good);
    const points = coordinates.map(([lng, lat]) => ({ lng, lat }));
    const distance = points.reduce((sum, point, n) => sum + metresBetween(point, points[n - 1] ?? point), 0);
    const geometry = { type: "LineString", coordinates };
    return c.json({ code: "Ok", routes: [{ geometry, distance, duration: distance / 17 }], waypoints: [] });
  })
  .get("/styles/v1/mapbox/:style/static/*", (c) => {
    const picture = drawMap(new URL(c.req.url).pathname, c.req.param("style"));
    if (!picture) return c.json({ message: "Not a map" }, 422);
    return c.body(picture, 200, { "content-type": "image/svg+xml", "cache-control": "max-age=3600" });
  });
