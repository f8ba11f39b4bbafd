import { caller } from "@tests/services";
import { buildExifApp1 } from "@/ui/photos/exif.rules";
import { carId } from "../../world/garage/garage";
import { memberId } from "../../world/people";
import { everyday } from "../../world/scenarios/everyday";
import { storeFile } from "../uploads";

const draft = { make: "Datsun", model: "510", year: 1972, score: 8, ownership: "owner", text: "Light and eager." };

test.each([
  [{}, { verified: true, reason: "garage_match" }],
  [{ year: 1971 }, { verified: false, reason: "year_mismatch", ownedYears: [1972] }],
  [{ model: "240Z" }, { verified: false, reason: "no_such_car_in_garage" }],
  [
    { ownership: "opinion", verified: true },
    { verified: false, reason: "opinion" },
  ],
])("a take with %j is verified against the author's garage", async (change, verification) => {
  const { data } = await caller(everyday(), "/cars")("marit", "POST", "/takes", { ...draft, ...change });
  expect(data.verification).toEqual(verification);
  expect(data.take.verified).toBe(verification.verified);
});

test("a verified owner's take counts twice, and an anonymous take reveals nothing about its author", async () => {
  const call = caller(everyday(), "/cars");
  const posted = await call("marit", "POST", "/takes", { ...draft, photos: [{ key: "not-hers.jpg" }] });
  await call("theo", "POST", "/takes", { ...draft, score: 2 });
  expect(posted.data.rejectedPhotos).toEqual(["not-hers.jpg"]);
  expect((await call(null, "GET", "/cars/datsun-510")).data.score).toMatchObject({ value: 6, takeCount: 2 });
  const listed = JSON.stringify(await call("theo", "GET", "/cars/datsun-510/takes"));
  expect(listed).not.toMatch(new RegExp(`marit|${memberId("marit")}`, "i"));
});

test("only the author can edit a take, only others can vote on it, and a vote counts once", async () => {
  const call = caller(everyday(), "/cars");
  const path = `/cars/datsun-510/takes/${(await call("marit", "POST", "/takes", draft)).data.take.id}`;
  expect((await call("theo", "PUT", path, draft)).status).toBe(403);
  expect((await call("theo", "DELETE", path)).status).toBe(403);
  expect((await call("marit", "POST", `${path}/helpful`)).status).toBe(403);
  await call("theo", "POST", `${path}/helpful`);
  expect((await call("theo", "POST", `${path}/helpful`)).data.helpfulCount).toBe(1);
});

test("problems are listed with their model years, and a year with a worse score is shown separately", async () => {
  const call = caller(everyday(), "/cars");
  expect((await call(null, "GET", "/cars/mazda-mx-5/takes")).data.issues).toMatchObject([
    { label: "1990–1993", reportCount: 2, verifiedCount: 1 },
    { label: "2006", reportCount: 1 },
  ]);
  expect((await call(null, "GET", "/cars/mazda-mx-5")).data.divergentYears).toMatchObject([
    { year: 2006, direction: "worse" },
  ]);
});

test("a photo's capture date is read from its file", async () => {
  const world = everyday();
  const exif = buildExifApp1({ dateTimeOriginal: "2024:03:05 23:30:00", offsetTimeOriginal: "-05:00" }) ?? [];
  const url = await storeFile(
    world,
    "http://localhost",
    memberId("marit"),
    "image/jpeg",
    Uint8Array.of(0xff, 0xd8, ...exif, 0xff, 0xd9),
  );
  const { data } = await caller(world, "/cars")("marit", "POST", "/takes", {
    ...draft,
    photos: [{ key: world.uploads.at(-1)?.id }],
  });
  expect(data.take.photos).toEqual([{ url, capturedAt: "2024-03-05T23:30:00.000Z" }]);
});

test("hiding a car also hides its owner's take from others, even once the car is deleted", async () => {
  const call = caller(everyday(), "");
  const hide = (hidden: boolean) =>
    call("marit", "PUT", `/garage/vehicles/${carId("vanilla")}`, { hidden, confirmClubs: true });
  const page = "/cars/cars/bmw-1602";
  const { take } = (await call("marit", "POST", "/cars/takes", { ...draft, make: "BMW", model: "1602", year: 1967 }))
    .data;

  await hide(true);
  expect((await call("theo", "GET", page)).status).toBe(404);
  expect((await call("theo", "GET", `${page}/takes`)).data.takes).toEqual([]);
  expect((await call("theo", "POST", `${page}/takes/${take.id}/helpful`)).status).toBe(404);
  expect((await call("marit", "GET", `${page}/takes`)).data.total).toBe(1);

  await hide(false);
  expect((await call("theo", "GET", `${page}/takes`)).data.total).toBe(1);

  await hide(true);
  await call("marit", "DELETE", `/garage/vehicles/${carId("vanilla")}`);
  expect((await call("theo", "GET", `${page}/takes`)).data.takes).toEqual([]);
});
