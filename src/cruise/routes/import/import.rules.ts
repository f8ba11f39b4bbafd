import { cutText } from "@/lib/text";
import type { ImportFormat } from "../routes.rules";

/** The text field shows only this much, because a track of several megabytes would freeze it. */
export const SHOWN_CHARACTERS = 4000;

export const FORMAT_LABELS: Record<ImportFormat, string> = {
  gpx: "GPX track",
  kml: "KML / Google My Maps",
  geojson: "GeoJSON",
  google_maps: "Google Maps link",
};

export const nameFromFile = (filename: string) => cutText(filename.replace(/\.[^.]*$/, "").replace(/[_-]+/g, " "), 80);

/** The imported text after an edit. When the field shows only the start of a long text, the hidden rest is kept. */
export const editedData = (data: string, typed: string) =>
  data.length > SHOWN_CHARACTERS && typed.slice(-20) === data.slice(SHOWN_CHARACTERS - 20, SHOWN_CHARACTERS)
    ? typed + data.slice(SHOWN_CHARACTERS)
    : typed;
