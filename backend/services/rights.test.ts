import { caller } from "@tests/services";
import { stockPhotoKey } from "@/services/stockPhotos.rules";
import { everyday } from "../world/scenarios/everyday";
import type { Build, Car, Entry, Member } from "../world/world";

/** Marit's first build with its car and an entry, all of them open to everyone so far. */
function setUp() {
  const world = everyday();
  const owner = world.members.find(({ username }) => username === "marit") as Member;
  const entry = world.entries.find((one) => one.authorId === owner.id && one.visibility === "PUBLIC") as Entry;
  const build = world.builds.find(({ id }) => id === entry.buildId) as Build;
  const car = world.cars.find(({ id }) => id === build.carId) as Car;
  return { world, owner, entry, build, car, ask: caller(world) };
}
type Things = ReturnType<typeof setUp>;

const hideCar = ({ car }: Things) => Object.assign(car, { hidden: true });
const closeProfile = ({ owner }: Things) => Object.assign(owner.kept, { isPublic: false });
const closeEntry = ({ entry }: Things) => Object.assign(entry, { visibility: "PRIVATE" });

test.each([
  ["a private entry", "journey", closeEntry],
  ["an entry about a hidden car", "journey", hideCar],
  ["the build of a hidden car", "build", hideCar],
  ["a car in a private garage", "vehicle", closeProfile],
] as const)("only its owner reads or adds to the comments and likes of %s", async (_, contentType, close) => {
  const things = setUp();
  const { ask, entry, build, car } = things;
  const contentId = { journey: entry.id, build: build.id, vehicle: `${car.ownerId}~${car.id}` }[contentType];
  const on = { contentType, contentId };
  const query = new URLSearchParams(on);
  async function statuses(who: string) {
    const answers = await Promise.all([
      ask(who, "GET", `/interactions?${query}&interactionType=comment`),
      ask(who, "GET", `/interactions/likers?${query}`),
      ask(who, "POST", "/interactions", { ...on, interactionType: "like" }),
      ask(who, "POST", "/interactions", { ...on, interactionType: "comment", data: { content: "Nice" } }),
    ]);
    return answers.map(({ status }) => status);
  }

  expect(await statuses("chidi")).toEqual([200, 200, 200, 201]);
  close(things);
  expect(await statuses("chidi")).toEqual([404, 404, 404, 404]);
  expect(await statuses("marit")).toEqual([200, 200, 200, 201]);
});

test("the photo of a hidden car shows neither in a shared link nor as a stock photo", async () => {
  const things = setUp();
  const { ask, build, car } = things;
  async function showsPhoto() {
    const answers = await Promise.all([
      ask("chidi", "POST", "/chat/messages/share-cards", { refs: [{ kind: "build", id: build.id }] }),
      ask(null, "GET", `/cars/stock-photos?cars=${stockPhotoKey(car)}`),
    ]);
    return answers.map((answer) => JSON.stringify(answer).includes(String(car.pictures[0])));
  }

  expect(await showsPhoto()).toEqual([true, true]);
  hideCar(things);
  expect(await showsPhoto()).toEqual([false, false]);
});

test("the cars of a private profile are found neither by their id nor in the feed", async () => {
  const things = setUp();
  const { ask, world, car } = things;
  world.builds = []; // a car with a build has no card of its own
  async function findsCar(who: string) {
    const answers = await Promise.all([
      ask(who, "GET", `/garage/vehicles/${car.id}`),
      ask(who, "GET", `/feed/feed?include=garage_cars&limit=100&authorId=${car.ownerId}`),
    ]);
    return answers.map((answer) => JSON.stringify(answer).includes(car.id));
  }

  expect(await findsCar("chidi")).toEqual([true, true]);
  closeProfile(things);
  expect(await findsCar("chidi")).toEqual([false, false]);
  expect(await findsCar("marit")).toEqual([true, true]);
});
