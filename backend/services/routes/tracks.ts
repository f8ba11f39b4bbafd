// Reads the coordinates of a route that was made elsewhere.
import { DOMParser } from "@xmldom/xmldom";
import { numeric, parseJson, record, records, text } from "@/lib/read";
import type { LngLat } from "../maps/ground";

export type Track = { name: string; points: LngLat[] };

export function readPosition(lng: unknown, lat: unknown): LngLat[] {
  const x = numeric(lng);
  const y = numeric(lat);
  return x !== null && y !== null && Math.abs(x) <= 180 && Math.abs(y) <= 90 ? [[x, y]] : [];
}

export const readPositions = (value: unknown) =>
  Array.isArray(value) ? value.flatMap((pair) => (Array.isArray(pair) ? readPosition(pair[0], pair[1]) : [])) : [];

const elements = (parent: Document | Element, name: string) => Array.from(parent.getElementsByTagNameNS("*", name));

function parseXml(data: string) {
  const fail = (message: string) => {
    throw new Error(message);
  };
  return new DOMParser({ errorHandler: { error: fail, fatalError: fail } }).parseFromString(data.trim(), "text/xml");
}

const nameIn = (xml: Document) => elements(xml, "name")[0]?.textContent?.trim() ?? "";
const firstLine = (...candidates: LngLat[][]) => candidates.find((points) => points.length >= 2) ?? [];

function gpx(data: string): Track {
  const xml = parseXml(data);
  const pointsOf = (tag: string) =>
    elements(xml, tag).flatMap((point) => readPosition(point.getAttribute("lon"), point.getAttribute("lat")));
  return { name: nameIn(xml), points: firstLine(pointsOf("trkpt"), pointsOf("rtept"), pointsOf("wpt")) };
}

function kml(data: string): Track {
  const xml = parseXml(data);
  const pointsOf = (tag: string) =>
    elements(xml, tag)
      .flatMap((shape) => elements(shape, "coordinates"))
      .flatMap(({ textContent }) => readPositions(textContent?.split(/\s+/).map((tuple) => tuple.split(","))));
  return { name: nameIn(xml), points: firstLine(pointsOf("LineString"), pointsOf("Point")) };
}

function geojson(data: string): Track {
  const root = record(parseJson(data));
  const features = Array.isArray(root.features) ? records(root.features) : [root];
  const shapes = features.map((feature) => record(feature.geometry ?? feature));
  const coordinatesOf = (type: string) => shapes.filter((shape) => shape.type === type).map((one) => one.coordinates);
  const lines = [...coordinatesOf("LineString"), ...coordinatesOf("MultiLineString").flat()];
  const name = text(root.name) || text(record(features[0]?.properties).name);
  return { name, points: firstLine(lines.flatMap(readPositions), readPositions(coordinatesOf("Point"))) };
}

/** Dropped pins stand in the path or the query as "lat,lng". The part after "@" is only the map's centre. */
function mapsLink(data: string): Track {
  const { pathname, searchParams } = new URL(data.trim());
  const inQuery = ["origin", "waypoints", "destination"].flatMap((key) => searchParams.get(key)?.split("|") ?? []);
  const points = [...decodeURIComponent(pathname).split("/"), ...inQuery].flatMap((part) => {
    const [lat, lng, more] = part.split(",");
    return more ? [] : readPosition(lng, lat);
  });
  return { name: "", points };
}

const READERS = new Map([
  ["gpx", gpx],
  ["kml", kml],
  ["geojson", geojson],
  ["google_maps", mapsLink],
]);

/** Null for a format that is unknown, or data that isn't in it. */
export function readTrack(format: string, data: string) {
  try {
    return READERS.get(format)?.(data) ?? null;
  } catch {
    return null;
  }
}
