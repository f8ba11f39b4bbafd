import { readCarRequest } from "@/shops/navigators/navigators.rules";
import { buildExifApp1, insertExifApp1 } from "@/ui/photos/exif.rules";
import { readExifTags } from "@/ui/photos/exifTags.rules";
import { carsInPhotos, fmtDistance, metaLabel, readSpot, type Spot, spotDirectionsUrl } from "./spots.rules";
import { type DraftPhoto, draftFacts, exifFacts, postBlocker } from "./spotting/drafts.rules";
import { isSpottingClaimCode, readSpotting } from "./spotting/spotting.rules";

const spot = (fields: object) => readSpot({ id: "s", ...fields }) as Spot;

test.each([
  [0.02, "50 m"],
  [0.126, "150 m"],
  [0.99, "1000 m"],
  [9.97, "10.0 km"],
  [10.5, "11 km"],
  [null, null],
])("a distance of %p km is shown as %p", (km, label) => expect(fmtDistance(km)).toBe(label));

test.each([1_767_225_600_000, "2026-01-01T00:00:00Z"])("a date sent as %j gives the right age", (createdAt) => {
  const read = [
    spot({ createdAt }),
    readSpotting({ id: "s", createdAt }),
    readCarRequest({ bountyId: "b", createdAt }),
  ];
  for (const item of read) expect(item?.createdAt).toBe("2026-01-01T00:00:00.000Z");
});

test("an option without a label is labelled by its key", () => {
  expect(metaLabel(null, "space", "_small--group")).toBe("Small group");
});

test("directions lead to the street address, else to the position", () => {
  const place = { latitude: 43.6, longitude: -79.4, city: "Toronto" };
  expect(spotDirectionsUrl(spot({ ...place, address: "11 Polson St" }))).toContain(
    "destination=11%20Polson%20St,%20Toronto",
  );
  expect(spotDirectionsUrl(spot({ ...place, address: "Polson Pier" }))).toContain("destination=43.6,-79.4");
  expect(spotDirectionsUrl(spot({}))).toBeNull();
});

test("photos of the same build give one car, with the latest label", () => {
  const photos = [
    { buildId: "b", vehicleLabel: "Old" },
    { vehicleLabel: "Other" },
    {},
    { buildId: "b", vehicleLabel: "New" },
  ];
  expect(carsInPhotos(spot({ photos }).photos).map(({ label }) => label)).toEqual(["New", "Other"]);
});

test.each([
  [" MXQ7KP2A ", true],
  ["mxq7kp2", false],
  ["mxq7kp2o", false],
  [23456789, false],
])("%p is a valid claim code: %p", (code, valid) => expect(isSpottingClaimCode(code)).toBe(valid));

const NONE = { takenAt: null, lat: null, lng: null };

test.each([
  [
    { DateTimeOriginal: "2023:07:14 19:05:33.20", GPSLatitude: "43.7", GPSLongitude: 79.4, GPSLongitudeRef: "w" },
    { takenAt: "2023-07-14T19:05:33", lat: 43.7, lng: -79.4 },
  ],
  [{ "{GPS}": { Latitude: -33, LatitudeRef: "S", Longitude: 151 } }, { ...NONE, lat: -33, lng: 151 }],
  [{ DateTime: "0000:00:00 00:00:00", GPSLatitude: " ", GPSLongitude: 5 }, NONE],
  [{ DateTime: "2023-07-14 19:05:33", GPSLatitude: 0, GPSLongitude: 0 }, NONE],
  [{ GPSLatitude: 95, GPSLongitude: 5 }, NONE],
])("the EXIF data %j gives %j", (exif, facts) => expect(exifFacts(exif)).toEqual(facts));

test("the capture time is read from a JPEG, and a damaged file has none", () => {
  const segment = buildExifApp1({ dateTimeOriginal: "2023:07:14 19:05:33" });
  const jpeg = insertExifApp1(new Uint8Array([0xff, 0xd8, 0xff, 0xd9]), segment);
  expect(exifFacts(readExifTags(jpeg)).takenAt).toBe("2023-07-14T19:05:33");
  expect(readExifTags(jpeg.slice(0, 30))).toBeNull();
});

const draft = (...photos: Partial<DraftPhoto>[]) => ({
  key: "d",
  photos: photos.map((photo) => ({ key: "p", preview: "", url: null, error: null, facts: NONE, ...photo })),
});

test("a draft uses the first time and the first position among its photos", () => {
  const [timed, placed] = [
    { ...NONE, takenAt: "2023-07-14T19:05:33" },
    { takenAt: "2024-01-01T00:00:00", lat: 1, lng: 2 },
  ];
  expect(draftFacts(draft({}, { facts: timed }, { facts: placed }))).toEqual({ ...placed, takenAt: timed.takenAt });
});

test.each([
  [draft({ url: "u" }), false, "Pick the year, make and model"],
  [draft({}, { error: "x" }), true, "Photo still uploading"],
  [draft({ error: "x" }), true, "Add a photo"],
  [draft({ url: "u" }, {}), true, null],
])("draft %# can't be posted, for the right reason", (held, hasCar, blocker) =>
  expect(postBlocker(held, hasCar)).toBe(blocker),
);
