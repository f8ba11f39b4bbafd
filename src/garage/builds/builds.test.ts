import { buildImages, buildTitle } from "./builds.rules";

test("a build's cover photo comes first and only once", () => {
  const a = "https://zentrova-builds.s3.amazonaws.com/a.jpg";
  const b = "https://x.example/b.jpg";
  const c = "https://x.example/c.jpg";
  const images = [{ url: b, order: 2 }, { url: c, order: 1 }, { url: a, order: 3, isPrimary: true }, {}];
  expect(buildImages({ images: { items: images } })).toEqual([expect.stringContaining(encodeURIComponent(a)), c, b]);
  expect(buildImages({ images, primaryImage: { url: b } })).toEqual([b, expect.any(String), c]);
  expect(buildImages({})).toEqual([]);
});

test.each([
  [{ title: "Frost" }, "Frost"],
  [{ year: 1994, make: "Mazda" }, "1994 Mazda"],
  [{ year: 0 }, "Build"],
])("the title of the build %j is %s", (build, title) => {
  expect(buildTitle(build)).toBe(title);
});
