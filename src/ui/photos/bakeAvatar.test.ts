import { download } from "@/platform/localFile";
import { toJpeg } from "@/platform/photos";
import { bakeAvatar } from "./bakeAvatar";

jest.mock("@/platform/localFile", () => ({ download: jest.fn() }));
jest.mock("@/platform/photos", () => ({
  toJpeg: jest.fn(async (uri: string, changes) => ({ uri: `${uri}.jpg`, width: 4000, height: 3000, ...changes })),
}));

const middle = { x: 50, y: 50, zoom: 1 };

test("the visible square is cropped out of the photo", async () => {
  expect(await bakeAvatar({ uri: "file:///me" }, middle)).toEqual({ uri: "file:///me.jpg", width: 640, height: 640 });
  const crop = { originX: 500, originY: 0, width: 3000, height: 3000 };
  expect(toJpeg).toHaveBeenLastCalledWith("file:///me", { crop, width: 640, height: 640, quality: 0.88 });
  expect(download).not.toHaveBeenCalled();
});

test("a photo that can't be downloaded fails with a clear message", async () => {
  jest.mocked(download).mockRejectedValue(new Error("HTTP 404"));
  await expect(bakeAvatar({ uri: "https://x.example/me" }, middle)).rejects.toThrow(
    "Could not load that photo to frame it.",
  );
});
