import { carId } from "@backend/world/garage/garage";
import { meetId } from "@backend/world/meets/plan";
import { recapId } from "@backend/world/participation/demo";
import { everyday } from "@backend/world/scenarios/everyday";
import { caller } from "@tests/services";
import { photosByNight } from "./photos.rules";
import { isMeetRecapItem, type MeetRecapItem, photosLeft, recapNightLabel } from "./recaps.rules";

const recap = (fields: Partial<MeetRecapItem>): MeetRecapItem => ({
  id: "r",
  contentType: "meet_recap",
  meet: { id: "m" },
  author: {},
  photos: [],
  ...fields,
});
const url = "https://cdn.example/a.jpg";

test.each([{ contentType: "meet_recaps" }, { id: 7 }, { meet: {} }, { photos: null }, { author: undefined }])(
  "an item with %j isn't a recap",
  (odd) => expect(isMeetRecapItem({ ...recap({}), ...odd })).toBe(false),
);

test.each([
  ["2024-08-10", 2024, "Sat, Aug 10"],
  ["2024-08-10", 2026, "Sat, Aug 10, 2024"],
  ["2024-8-10", 2024, ""],
])("the night %s is shown in %s as '%s'", (night, year, label) => expect(recapNightLabel(night, year)).toBe(label));

test("the number of remaining photos is never negative", () => {
  expect([null, { photos: Array(7) }, { photos: Array(12) }].map(photosLeft)).toEqual([10, 3, 0]);
});

test("photos are grouped by night, with the newest night and post first", () => {
  const nights = photosByNight([
    recap({ id: "old", night: "2025-08-02", photos: [{ url }] }),
    recap({ id: "early", night: "2025-08-09", createdAt: "2025-08-10", photos: [{ url }, { url: "" }, { url }] }),
    recap({ id: "late", night: "2025-08-09", createdAt: "2025-08-11", photos: [{ url }] }),
    recap({ night: "2025-8-9", photos: [{ url }] }),
    recap({ night: "2025-08-16", photos: [{ url: "" }] }),
  ]);
  expect(nights.map(({ photos }) => photos.map(({ key }) => key))).toEqual([
    ["late:0", "early:0", "early:2"],
    ["old:0"],
  ]);
});

describe("the recaps service", () => {
  const id = recapId("Food Drive Cruise", "samira");
  const path = `/meets/events/${meetId("Food Drive Cruise")}/recaps`;
  function arrange() {
    const world = everyday();
    const stored = world.meetRecaps.find((one) => one.id === id);
    if (!stored) throw new Error("The demo lacks the recap");
    return { world, stored, call: caller(world) };
  }

  test("shows a private recap and its comments only to the author", async () => {
    const { stored, call } = arrange();
    const inFeed = async () =>
      (
        await call("marit", "GET", `/feed/feed?include=meet_recaps&limit=100&authorId=${stored.authorId}`)
      ).data.items.some((item: MeetRecapItem) => item.id === id && isMeetRecapItem(item));
    expect(await inFeed()).toBe(true);
    stored.visibility = "PRIVATE";
    expect(await inFeed()).toBe(false);
    expect((await call("marit", "GET", `/meets/recaps/${id}`)).status).toBe(404);
    expect((await call(null, "GET", path)).data.recaps).toHaveLength(1);
    const like = { contentType: "meet_recap", contentId: id, interactionType: "like" };
    expect((await call("marit", "POST", "/interactions", like)).status).toBe(404);
    expect((await call("samira", "POST", "/interactions", like)).status).toBe(200);
  });

  test("accepts posts only from members who attended, changes only from the author, and only their own photos", async () => {
    const { stored, call } = arrange();
    const post = { night: stored.night, photos: [{ url }] };
    expect((await call("theo", "POST", path, post)).code).toBe("NOT_ATTENDED");
    expect((await call("samira", "POST", path, post)).code).toBe("PHOTO_INVALID");
    expect((await call("marit", "PUT", `${path}/${id}`, post)).status).toBe(403);
    expect((await call("marit", "DELETE", `${path}/${id}`)).status).toBe(403);
  });

  test("ignores a photo that is sent twice, and doesn't reveal the name of a hidden car", async () => {
    const { world, stored, call } = arrange();
    Object.assign(world.cars.find((car) => car.id === carId("rust")) ?? {}, { hidden: true });
    const { photos } = (await call("samira", "GET", `/meets/recaps/${id}`)).data.recap;
    expect(photos[1].tags[0]).toEqual({
      kind: "car",
      ownerId: expect.any(String),
      vehicleId: carId("rust"),
      carHidden: true,
    });
    const { data } = await call("samira", "POST", path, { night: stored.night, photos });
    expect([data.appended, data.recap.photos]).toEqual([true, photos]);
  });
});
