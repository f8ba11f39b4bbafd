import { atWidth, previewOf, resolveAvatar } from "./pictureUrls.rules";

test("an avatar is requested in a small size, and never as a data URL", () => {
  expect(resolveAvatar("  ")).toBeNull();
  expect(resolveAvatar("DATA:image/png;base64,AA")).toMatch(/url=%2Fdefault%2FprofilePicture.*&w=128&/);
  const address = resolveAvatar("/faces/a.png");
  expect(previewOf(address)).toMatch(/&w=16&q=25$/);
  expect(atWidth(address, 640)).toMatch(/&w=640&q=80$/);
  expect([previewOf("https://a.example/b.png"), atWidth("https://a.example/b.png", 9)]).toEqual([
    null,
    "https://a.example/b.png",
  ]);
});
