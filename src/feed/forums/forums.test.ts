import {
  feedForumWhere,
  forumNameOf,
  forumPostPayload,
  initialSubject,
  parseForumYear,
  sameSubject,
  subjectFromVehicle,
  subjectLabel,
  walkTopicThreads,
  withPickedCar,
} from "./forums.rules";

const topic = { kind: "category", categoryId: "track-racing" } as const;
const car = { kind: "car", make: "Honda", model: "S2000" } as const;
const now = new Date("2025-06-15T12:00:00Z");
const body = "Ten signs.";
const photos = (count: number) => Array.from({ length: count }, (_, index) => `https://p.example/${index}.jpg`);

test.each([
  [undefined, "", "", [], /^Pick where this goes/],
  [topic, " abcd ", body, [], /^Give the thread a title/],
  [topic, "a".repeat(201), body, [], /under 200 characters/],
  [topic, "Tyres", " short ", [], /a bit more detail/],
  [topic, "Tyres", "a".repeat(10_001), [], /over 10,000 characters/],
  [topic, "Tyres", body, photos(7), /at most 6 photos/],
  [{ ...topic, categoryId: "boats" }, "Tyres", body, [], /^Pick a topic/],
  [{ ...car, make: " " }, "Tyres", body, [], /^Pick the car/],
  [car, "Tyres", body, [], /^Which Honda S2000\? Pick the model year/],
])("the thread %j is refused", (subject, title, content, images, error) => {
  expect(forumPostPayload(subject, title, content, now, images)).toEqual({
    ok: false,
    error: expect.stringMatching(error),
  });
});

test("a valid thread gives a request body, with at most six photos", () => {
  const images = [...photos(6), photos(1)[0], "http://p.example/a.jpg", 4];
  expect(forumPostPayload(topic, "a".repeat(200), "a".repeat(10_000), now, images)).toMatchObject({
    ok: true,
    body: { categoryId: "track-racing", images: photos(6) },
  });
  const own = { ...car, year: 2004, vehicleId: "v1" };
  expect(forumPostPayload(own, " Tyres ", ` ${body} `, now)).toEqual({
    ok: true,
    body: {
      year: 2004,
      make: "Honda",
      model: "S2000",
      vehicleId: "v1",
      title: "Tyres",
      content: body,
      type: "DISCUSSION",
      subcategoryType: "general",
    },
  });
});

test("valid model years are read", () => {
  expect([1899, 1900, " 2004 ", 2027, 2028, "04", "20o4", 20045, ""].map((year) => parseForumYear(year, now))).toEqual([
    undefined,
    1900,
    2004,
    2027,
    ...Array(5).fill(undefined),
  ]);
});

test("a subject is read from a link or a car, and subjects are compared", () => {
  expect(initialSubject({ categoryId: "off-topic", make: "Honda", model: "S2000" })).toEqual({
    kind: "category",
    categoryId: "off-topic",
  });
  expect(initialSubject({ categoryId: "boats", make: " Honda ", model: "S2000", year: "2004" })).toEqual({
    ...car,
    year: 2004,
  });
  expect(initialSubject({ make: "Honda" })).toBeUndefined();

  const own = subjectFromVehicle({ id: 7, ...car, year: 2004 });
  expect(subjectLabel(own)).toBe("2004 Honda S2000");
  expect(sameSubject(own, { ...car, year: 2004 })).toBe(false);
  expect(sameSubject({ ...car, make: "HONDA" }, car)).toBe(true);
  expect(sameSubject(undefined, undefined)).toBe(false);
  expect(withPickedCar(own, { make: "honda", model: "s2000", year: 2005 })).toMatchObject({
    vehicleId: "7",
    year: 2005,
  });
  expect(withPickedCar(own, { make: "Honda", model: "Civic" })).not.toHaveProperty("vehicleId");
});

test("the name of a thread's forum", () => {
  expect([{ ...car, year: 2004 }, topic, { categoryId: "boats" }].map(forumNameOf)).toEqual([
    "2004 Honda S2000",
    "Track & Racing",
    "General",
  ]);
  const post = { id: "1", contentType: "forum", categoryId: "off-topic", vehicle: { make: "Honda" } };
  expect(feedForumWhere(post)).toBe("Off Topic");
  expect(feedForumWhere({ ...post, vehicle: car })).toBe("Honda S2000");
  expect(feedForumWhere({ ...post, contentType: "build" })).toBeNull();
});

test("a topic's threads are gathered over pages, newest activity first", async () => {
  const thread = (id: string, createdAt: string, more = {}) => ({ id, createdAt, categoryId: "off-topic", ...more });
  const pages = [
    { items: [thread("a", "2025-01-01"), thread("car", "2025-01-02", car)], nextToken: "1" },
    { items: [thread("a", "2025-01-01"), thread("b", "2024-01-01", { lastActivityAt: "2025-02-01" })], nextToken: "2" },
    { items: [thread("c", "2025-03-01")] },
  ];
  const read = async (token = "0") => pages[Number(token)] ?? { items: [] };
  const found = async (most?: number) => {
    const { items, complete } = await walkTopicThreads(read, "off-topic", most);
    return [items.map(({ id }) => id).join(), complete];
  };
  expect(await found()).toEqual(["c,b,a", true]);
  expect(await found(2)).toEqual(["b,a", false]);
});
