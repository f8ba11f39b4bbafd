import {
  avatarCropRect,
  avatarEditorStart,
  dragFraming,
  framedCrop,
  framedLayout,
  framingOf,
  normalizeFraming,
  pinchZoom,
  snapFraming,
  wheelZoom,
  withFraming,
} from "./framing.rules";

const middle = { x: 50, y: 50, zoom: 1 };

test.each([
  [undefined, middle],
  [[1, 2], middle],
  [
    { x: "12.346", y: -4, zoom: 7 },
    { x: 12.35, y: 0, zoom: 3 },
  ],
  [{ x: " ", y: "left", zoom: Number.NaN }, middle],
])("%j is read as a framing", (value, framing) => expect(normalizeFraming(value)).toEqual(framing));

test("a profile's framing is read from its newest location", () => {
  const older = { framing: { avatar: { x: 1, y: 2, zoom: 3 } }, coverPosition: { x: 9, y: 9, zoom: 2 } };
  const preferences = { avatarPosition: { x: 20, y: 80, zoom: 3 } };
  expect(framingOf({ ...older, preferences }, "avatar")).toEqual({ x: 20, y: 80, zoom: 1 });
  expect(framingOf({ ...older, preferences: {} }, "avatar")).toEqual({ x: 1, y: 2, zoom: 3 });
  expect(framingOf(older, "cover")).toEqual({ x: 9, y: 9, zoom: 2 });
  expect(framingOf({ coverPosition: older.coverPosition }, "avatar")).toEqual(middle);

  const kept = withFraming({ theme: "dark" }, "cover", { x: 1, y: 2, zoom: 1.5 });
  expect(kept).toEqual({ theme: "dark", coverPosition: { x: 1, y: 2 }, coverZoom: 1.5 });
  expect(framingOf({ preferences: kept }, "cover")).toEqual({ x: 1, y: 2, zoom: 1.5 });
});

test("the avatar editor opens with the full picture, if it was kept", () => {
  const preferences = { avatarZoom: 2 };
  expect(avatarEditorStart({ avatarOriginal: " a ", avatar: "b", preferences })).toEqual({
    src: "a",
    framing: { x: 50, y: 50, zoom: 2 },
  });
  expect(avatarEditorStart({ avatarOriginal: " ", avatar: "b", preferences })).toEqual({ src: "b", framing: middle });
  expect(avatarEditorStart(null).src).toBeNull();
});

test("the layout of a picture grows with its zoom", () => {
  expect(framedLayout({ x: 25, y: 50, zoom: 2 })).toEqual({
    width: 200,
    height: 200,
    left: -25,
    top: -50,
    positionX: 25,
    positionY: 50,
  });
  expect(framedLayout({ x: 25, y: 0, zoom: 1 })).toMatchObject({ width: 100, left: 0, top: 0 });
});

test.each([
  ["along its overflow", middle, 30, 0, 300, 1.5, { x: 30, y: 50, zoom: 1 }],
  ["both ways when zoomed", { ...middle, zoom: 2 }, 30, -20, 300, 1.5, { x: 45, y: 56.67, zoom: 2 }],
  ["not at all in a box without width", middle, 30, 0, 0, 1.5, middle],
  ["not at all without its size", middle, 30, 0, 300, 0, middle],
])("dragging moves the picture %s", (_, framing, dx, dy, width, aspect, moved) => {
  expect(dragFraming(framing, dx, dy, width, 300, aspect)).toEqual(moved);
});

test("the picture snaps to the middle, and its zoom stays within the limits", () => {
  expect(snapFraming({ x: 51.9, y: 47.5, zoom: 2 })).toEqual({
    framing: { x: 50, y: 47.5, zoom: 2 },
    snappedX: true,
    snappedY: false,
  });
  expect([pinchZoom(1.5, 100, 300), pinchZoom(1.5, 0, 300), wheelZoom(2, 100)]).toEqual([3, 1.5, 1.72]);
});

test.each([
  [4000, 3000, middle, [500, 0, 3000]],
  [4000, 3000, { x: 0, y: 100, zoom: 2 }, [0, 1500, 1500]],
  [3000, 4000, { x: 50, y: 0, zoom: 1 }, [0, 0, 3000]],
  [0, 0, middle, [0, 0, 1]],
])("a picture of %i × %i with the framing %j is cropped for the avatar", (width, height, framing, [x, y, side]) => {
  expect(avatarCropRect(width, height, framing)).toEqual({ x, y, width: side, height: side });
});

test.each([
  ["a tall picture's middle fills a banner", [900, 1600], { x: 50, y: 50, zoom: 1 }, 16 / 9, [0, 547, 900, 506]],
  ["a wide one's right end fills a square", [1600, 900], { x: 100, y: 50, zoom: 1 }, 1, [700, 0, 900, 900]],
  ["zoomed twice, half of it shows", [1600, 900], { x: 0, y: 0, zoom: 2 }, 16 / 9, [0, 0, 800, 450]],
] as const)("%s", (_name, [pictureWidth, pictureHeight], framing, shape, [originX, originY, width, height]) => {
  expect(framedCrop(pictureWidth, pictureHeight, framing, shape)).toEqual({ originX, originY, width, height });
});
