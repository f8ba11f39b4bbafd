import type { Home, Place } from "./world";

const place = (city: string, region: string, country: string, lat: number, lng: number, timezone: string): Place => ({
  city,
  region,
  country,
  lat,
  lng,
  timezone,
});

export const places = {
  toronto: place("Toronto", "Ontario", "Canada", 43.6532, -79.3832, "America/Toronto"),
  hamilton: place("Hamilton", "Ontario", "Canada", 43.2557, -79.8711, "America/Toronto"),
  mississauga: place("Mississauga", "Ontario", "Canada", 43.589, -79.6441, "America/Toronto"),
  brampton: place("Brampton", "Ontario", "Canada", 43.7315, -79.7624, "America/Toronto"),
  markham: place("Markham", "Ontario", "Canada", 43.8561, -79.337, "America/Toronto"),
  ottawa: place("Ottawa", "Ontario", "Canada", 45.4215, -75.6972, "America/Toronto"),
  london: place("London", "Ontario", "Canada", 42.9849, -81.2453, "America/Toronto"),
  barrie: place("Barrie", "Ontario", "Canada", 44.3894, -79.6903, "America/Toronto"),
  montreal: place("Montréal", "Quebec", "Canada", 45.5019, -73.5674, "America/Toronto"),
  quebec: place("Québec", "Quebec", "Canada", 46.8139, -71.208, "America/Toronto"),
  halifax: place("Halifax", "Nova Scotia", "Canada", 44.6488, -63.5752, "America/Halifax"),
  stJohns: place("St. John’s", "Newfoundland and Labrador", "Canada", 47.5615, -52.7126, "America/St_Johns"),
  winnipeg: place("Winnipeg", "Manitoba", "Canada", 49.8951, -97.1384, "America/Winnipeg"),
  saskatoon: place("Saskatoon", "Saskatchewan", "Canada", 52.1332, -106.67, "America/Regina"),
  calgary: place("Calgary", "Alberta", "Canada", 51.0447, -114.0719, "America/Edmonton"),
  edmonton: place("Edmonton", "Alberta", "Canada", 53.5461, -113.4938, "America/Edmonton"),
  vancouver: place("Vancouver", "British Columbia", "Canada", 49.2827, -123.1207, "America/Vancouver"),
  kelowna: place("Kelowna", "British Columbia", "Canada", 49.888, -119.496, "America/Vancouver"),
  victoria: place("Victoria", "British Columbia", "Canada", 48.4284, -123.3656, "America/Vancouver"),
  detroit: place("Detroit", "Michigan", "United States", 42.3314, -83.0458, "America/Detroit"),
  seattle: place("Seattle", "Washington", "United States", 47.6062, -122.3321, "America/Los_Angeles"),
  denver: place("Denver", "Colorado", "United States", 39.7392, -104.9903, "America/Denver"),
  gothenburg: place("Gothenburg", "Västra Götaland", "Sweden", 57.7089, 11.9746, "Europe/Stockholm"),
  stuttgart: place("Stuttgart", "Baden-Württemberg", "Germany", 48.7758, 9.1829, "Europe/Berlin"),
  lisbon: place("Lisbon", "Lisbon", "Portugal", 38.7223, -9.1393, "Europe/Lisbon"),
  osaka: place("Osaka", "Osaka", "Japan", 34.6937, 135.5023, "Asia/Tokyo"),
  melbourne: place("Melbourne", "Victoria", "Australia", -37.8136, 144.9631, "Australia/Melbourne"),
} satisfies Record<string, Place>;

export type PlaceName = keyof typeof places;

const SHORT: Record<string, string> = {
  Ontario: "ON",
  Quebec: "QC",
  "Nova Scotia": "NS",
  "Newfoundland and Labrador": "NL",
  Manitoba: "MB",
  Saskatchewan: "SK",
  Alberta: "AB",
  "British Columbia": "BC",
  Michigan: "MI",
  Washington: "WA",
  Colorado: "CO",
};

export function homeIn({ timezone, ...place }: Place): Home {
  return { ...place, label: `${place.city}, ${SHORT[place.region] ?? place.country}`, precision: "place" };
}
