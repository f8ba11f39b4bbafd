import { CA_PROVINCES, US_STATES } from "../../../src/ui/places/regions.rules";

// Real places, the larger ones of a region first: each line is a name, its latitude and its longitude.

const CITIES: Record<string, string> = {
  "CA-ON": `Toronto 43.6532 -79.3832, Ottawa 45.4215 -75.6972, Mississauga 43.5890 -79.6441, Brampton 43.7315 -79.7624,
    Hamilton 43.2557 -79.8711, London 42.9849 -81.2453, Markham 43.8561 -79.3370, Vaughan 43.8361 -79.4983,
    Kitchener 43.4516 -80.4925, Windsor 42.3149 -83.0364, Oakville 43.4675 -79.6877, Burlington 43.3255 -79.7990,
    Oshawa 43.8971 -78.8658, Barrie 44.3894 -79.6903, Greater Sudbury 46.4917 -80.9930, Guelph 43.5448 -80.2482,
    Whitby 43.8975 -78.9429, Cambridge 43.3616 -80.3144, Ajax 43.8509 -79.0204, Waterloo 43.4643 -80.5204,
    St. Catharines 43.1594 -79.2469, Niagara Falls 43.0896 -79.0849, Kingston 44.2312 -76.4860,
    Thunder Bay 48.3809 -89.2477, Peterborough 44.3091 -78.3197, Bowmanville 43.9126 -78.6880,
    Collingwood 44.5008 -80.2169, Orangeville 43.9200 -80.0943, Bracebridge 45.0390 -79.3089`,
  "CA-QC": `Montréal 45.5019 -73.5674, Québec 46.8139 -71.2080, Laval 45.6066 -73.7124, Gatineau 45.4765 -75.7013,
    Longueuil 45.5312 -73.5181, Sherbrooke 45.4042 -71.8929, Trois-Rivières 46.3432 -72.5430,
    Mont-Tremblant 46.1185 -74.5962`,
  "CA-BC": `Vancouver 49.2827 -123.1207, Surrey 49.1913 -122.8490, Burnaby 49.2488 -122.9805, Richmond 49.1666 -123.1336,
    Victoria 48.4284 -123.3656, Kelowna 49.8880 -119.4960, Squamish 49.7016 -123.1558, Whistler 50.1163 -122.9574`,
  "CA-AB": "Calgary 51.0447 -114.0719, Edmonton 53.5461 -113.4938, Red Deer 52.2681 -113.8112, Banff 51.1784 -115.5708",
  "CA-MB": "Winnipeg 49.8951 -97.1384, Brandon 49.8485 -99.9501",
  "CA-SK": "Saskatoon 52.1332 -106.6700, Regina 50.4452 -104.6189",
  "CA-NS": "Halifax 44.6488 -63.5752, Sydney 46.1368 -60.1942",
  "CA-NB": "Moncton 46.0878 -64.7782, Saint John 45.2733 -66.0633, Fredericton 45.9636 -66.6431",
  "CA-NL": "St. John's 47.5615 -52.7126, Corner Brook 48.9490 -57.9523",
  "CA-PE": "Charlottetown 46.2382 -63.1311",
  "CA-YT": "Whitehorse 60.7212 -135.0568",
  "CA-NT": "Yellowknife 62.4540 -114.3718",
  "CA-NU": "Iqaluit 63.7467 -68.5170",
  "US-NY":
    "New York 40.7128 -74.0060, Buffalo 42.8864 -78.8784, Rochester 43.1566 -77.6088, Watkins Glen 42.3806 -76.8733",
  "US-CA": `Los Angeles 34.0522 -118.2437, San Diego 32.7157 -117.1611, San Jose 37.3382 -121.8863,
    San Francisco 37.7749 -122.4194, Long Beach 33.7701 -118.1937, Torrance 33.8358 -118.3406, Monterey 36.6002 -121.8947`,
  "US-IL": "Chicago 41.8781 -87.6298, Springfield 39.7817 -89.6501",
  "US-TX": "Houston 29.7604 -95.3698, San Antonio 29.4241 -98.4936, Dallas 32.7767 -96.7970, Austin 30.2672 -97.7431",
  "US-AZ": "Phoenix 33.4484 -112.0740, Scottsdale 33.4942 -111.9261",
  "US-PA": "Philadelphia 39.9526 -75.1652, Pittsburgh 40.4406 -79.9959",
  "US-FL": "Miami 25.7617 -80.1918, Orlando 28.5384 -81.3789, Tampa 27.9506 -82.4572, Daytona Beach 29.2108 -81.0228",
  "US-MI": "Detroit 42.3314 -83.0458, Grand Rapids 42.9634 -85.6681, Ann Arbor 42.2808 -83.7430",
  "US-OH": "Columbus 39.9612 -82.9988, Cleveland 41.4993 -81.6944, Cincinnati 39.1031 -84.5120",
  "US-WA": "Seattle 47.6062 -122.3321, Spokane 47.6588 -117.4260",
  "US-MA": "Boston 42.3601 -71.0589, Worcester 42.2626 -71.8023",
  "US-CO": "Denver 39.7392 -104.9903, Boulder 40.0150 -105.2705",
  "US-TN": "Nashville 36.1627 -86.7816, Memphis 35.1495 -90.0490",
  "US-GA": "Atlanta 33.7490 -84.3880",
  "US-NC": "Charlotte 35.2271 -80.8431",
  "US-NV": "Las Vegas 36.1699 -115.1398, Reno 39.5296 -119.8138",
  "US-IN": "Indianapolis 39.7684 -86.1581",
  "US-MN": "Minneapolis 44.9778 -93.2650",
  "US-OR": "Portland 45.5152 -122.6784",
  "US-DC": "Washington 38.9072 -77.0369",
  GB: "London 51.5074 -0.1278, Manchester 53.4808 -2.2426, Llanfairpwllgwyngyllgogerychwyrndrobwllllantysiliogogogoch 53.2230 -4.2010",
  FR: "Paris 48.8566 2.3522, Le Mans 48.0061 0.1996",
  DE: "Berlin 52.5200 13.4050, Munich 48.1351 11.5820, Nürburg 50.3414 6.9500",
  JP: "Tokyo 35.6762 139.6503, Yokohama 35.4437 139.6380",
};

const VENUES: Record<string, string> = {
  Toronto: `Exhibition Place|100 Princes' Blvd 43.6332 -79.4157, Downsview Park|70 Canuck Ave 43.7430 -79.4810,
    High Park|1873 Bloor St W 43.6465 -79.4637, Polson Pier|11 Polson St 43.6409 -79.3555`,
  Mississauga: "Port Credit Harbour|1 Port St E 43.5510 -79.5840, Square One|100 City Centre Dr 43.5932 -79.6424",
  Hamilton: "Bayfront Park|200 Harbour Front Dr 43.2702 -79.8730",
  Bowmanville: "Canadian Tire Motorsport Park|3233 Concession Rd 10 44.0540 -78.6750",
  Ottawa: "Lansdowne Park|1015 Bank St 45.3990 -75.6850",
  Vancouver: "Stanley Park|2000 W Georgia St 49.3017 -123.1417",
  "Los Angeles": "Petersen Automotive Museum|6060 Wilshire Blvd 34.0622 -118.3614",
};

const COUNTRIES = { CA: "Canada", US: "United States", GB: "United Kingdom", FR: "France", DE: "Germany", JP: "Japan" };

type Kind = "country" | "region" | "place" | "poi";

export type Found = {
  kind: Kind | "address";
  name: string;
  lat: number;
  lng: number;
  /** "CA-ON" or "ca" */
  code?: string;
  house?: string;
  address?: string;
  within: Found[];
};

function read(lines: string) {
  return lines.split(/,\s+/).map((line) => {
    const [, name = "", lat, lng] = line.match(/^(.+) (\S+) (\S+)$/) ?? [];
    return { name, lat: Number(lat), lng: Number(lng) };
  });
}

const NOWHERE = { name: "", lat: 0, lng: 0 };

function readPlaces() {
  const countries = Object.entries(COUNTRIES).map(([code, name]): Found => {
    const [capital = NOWHERE] = read(Object.entries(CITIES).find(([key]) => key.startsWith(code))?.[1] ?? "");
    return { ...capital, kind: "country", name, code: code.toLowerCase(), within: [] };
  });
  const regionNames = { CA: CA_PROVINCES, US: US_STATES };
  const regions = Object.entries(regionNames).flatMap(([country, names]) =>
    Object.entries(names).flatMap(([short, name]): Found[] => {
      const code = `${country}-${short}`;
      const [capital] = read(CITIES[code] ?? "");
      const within = countries.filter((one) => one.code === country.toLowerCase());
      return capital?.name ? [{ ...capital, kind: "region", name, code, within }] : [];
    }),
  );
  const cities = Object.entries(CITIES).flatMap(([code, lines]) => {
    const region = regions.find((one) => one.code === code);
    const country = countries.filter((one) => one.code === code.slice(0, 2).toLowerCase());
    return read(lines).map(
      (city): Found => ({ ...city, kind: "place", within: region ? [region, ...country] : country }),
    );
  });
  const venues = Object.entries(VENUES).flatMap(([name, lines]) => {
    const city = cities.find((one) => one.name === name);
    return read(lines).map((venue): Found => {
      const [own = "", address] = venue.name.split("|");
      return { ...venue, kind: "poi", name: own, address, within: city ? [city, ...city.within] : [] };
    });
  });
  return [...cities, ...regions, ...countries, ...venues];
}

export const places = readPlaces();
