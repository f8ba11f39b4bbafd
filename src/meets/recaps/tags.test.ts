import { allRecapTags, recapViewerPhotos, tagLabel } from "./tags.rules";

const url = "https://cdn.example/a.jpg";

test("a photo without a URL is skipped together with its tags, and a duplicate tag counts once", () => {
  const car = { kind: "car", ownerId: "o", vehicleId: "v" };
  const photos = [
    { url, tags: [car] },
    { tags: [{ kind: "member", userId: "u", name: "Al" }] },
    { url, tags: [{ kind: "member", userId: "b", username: "bo" }, car] },
  ];
  expect(recapViewerPhotos({ photos }).tags.map((tags) => tags.map(tagLabel))).toEqual([["Car"], ["@bo", "Car"]]);
  expect(allRecapTags({ photos }).map(tagLabel)).toEqual(["Car", "Al", "@bo"]);
});
