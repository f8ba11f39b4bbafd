import { getStockPhoto } from "./stockPhotos";
import { garagePhotoOf, ownerPhotoOf, type StockPhoto, stockPhotoKey } from "./stockPhotos.rules";

const photo: StockPhoto = { stock: true, url: "u", author: "a", license: "l", filePageUrl: "p" };

test.each([
  [{ makeName: "Mazda", modelName: "MX-5 Miata", year: 1991 }, "mazda-mx-5-miata@1991"],
  [{ make: { name: "Citroën" }, model: "2CV", year: "1984" }, "citroen-2cv@1984"],
  [{ make: "Ford", model: "T", year: 1899 }, null],
  [{ make: "Ford", model: "T", year: 1995.5 }, null],
  [{ make: "Ford", year: 1995 }, null],
])("%j is looked up as %j", (car, key) => {
  expect(stockPhotoKey(car)).toBe(key);
});

test("a car's own photo is preferred to a stock photo", () => {
  expect(ownerPhotoOf({ images: ["a", { s3Url: " b ", isPrimary: true }] })).toBe("b");
  expect(garagePhotoOf({ images: [{ url: "" }], imageUrl: "mine" }, photo)).toEqual({ url: "mine", stock: null });
  expect(garagePhotoOf({}, photo)).toEqual({ url: "u", stock: photo });
  expect(garagePhotoOf({}, { ...photo, filePageUrl: "" })).toBeNull();
});

test("up to 24 cars share one request, and a failed lookup is retried", async () => {
  const asked: number[] = [];
  let status = 500;
  globalThis.fetch = async (url) => {
    const cars = new URL(String(url)).searchParams.get("cars")?.split(",") ?? [];
    asked.push(cars.length);
    return Response.json({ data: { photos: Object.fromEntries(cars.map((car) => [car, photo])) } }, { status });
  };
  const keys = Array.from({ length: 30 }, (_, n) => `car-${n % 27}@2001`);
  expect(await Promise.all(keys.map(getStockPhoto))).toEqual(keys.map(() => null));
  expect(asked).toEqual([24, 3]);

  status = 200;
  await Promise.all(keys.map(getStockPhoto));
  expect(await Promise.all(keys.map(getStockPhoto))).toEqual(keys.map(() => photo));
  expect(asked).toEqual([24, 3, 24, 3]);
});

test("a request that hangs doesn't delay later lookups", async () => {
  await new Promise<void>((requested) => {
    globalThis.fetch = () => new Promise(() => requested());
    void getStockPhoto("hung@2001");
  });
  globalThis.fetch = async () => Response.json({ photos: { "later@2001": photo } });
  expect(await getStockPhoto("later@2001")).toEqual(photo);
});
