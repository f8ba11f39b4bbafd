import { readCarRequest } from "@/shops/navigators/navigators.rules";
import { buildExifApp1, insertExifApp1 } from "@/ui/photos/exif.rules";
import { readExifTags } from "@/ui/photos/exifTags.rules";
import { carsInPhotos, fmtDistance, metaLabel, readSpot, type Spot, spotDirectionsUrl } from "./spots.rules";
import { exifFacts } from "./spotting/drafts.rules";
import { readSpotting } from "./spotting/spotting.rules";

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

test("the capture time is read from a JPEG, and a damaged file has none", () => {
  const segment = buildExifApp1({ dateTimeOriginal: "2023:07:14 19:05:33" });
  const jpeg = insertExifApp1(new Uint8Array([0xff, 0xd8, 0xff, 0xd9]), segment);
  expect(exifFacts(readExifTags(jpeg)).takenAt).toBe("2023-07-14T19:05:33");
  expect(readExifTags(jpeg.slice(0, 30))).toBeNull();
});
