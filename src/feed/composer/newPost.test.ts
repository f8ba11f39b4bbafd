import { destinationOf, updateEntry, updateProblem } from "./newPost.rules";

test("a link selects the composer's destination; the default is the feed", () => {
  expect(["Forum", "Build", "forum", "Events", ["Forum"], undefined].map(destinationOf)).toEqual([
    "Forum",
    "Build",
    "Feed",
    "Feed",
    "Feed",
    "Feed",
  ]);
});

const ready = { buildId: "b", builds: "loaded", hasCars: true, hasChosenCar: true } as const;
const none = { ...ready, buildId: undefined };

test.each([
  ["123456789 ", none, true, "Add a bit more detail before posting."],
  ["1234567890", none, false, "Tap “Start A Build With This Car” first — this update becomes its first entry."],
  ["1234567890", { ...none, hasChosenCar: false }, false, /^Pick a car above/],
  ["1234567890", { ...none, hasChosenCar: false, hasCars: false }, false, /^A build is made from a car/],
  ["1234567890", { ...none, builds: "loading" }, false, /still loading/],
  ["1234567890", ready, true, "Photos are still uploading — a second."],
] as const)("the update %p with %p can't be posted yet", (words, attached, uploading, problem) => {
  expect(updateProblem(words, attached, uploading)).toMatch(problem);
  expect(updateProblem("1234567890", ready, false)).toBeNull();
});

test("an update's title is its first line, cut without splitting an emoji", () => {
  const line = `${"x".repeat(79)}🏁 finished`;
  const photos = ["https://a/1", "https://a/2"];
  const entry = updateEntry({
    destination: "Feed",
    buildId: "b",
    words: ` ${line}\nAll of it. `,
    photos,
    visibility: "PUBLIC",
  });
  expect(entry).toMatchObject({ kind: "general", title: "x".repeat(79), content: `${line}\nAll of it.` });
  expect(entry.images).toEqual([
    { url: "https://a/1", order: 0, isPrimary: true },
    { url: "https://a/2", order: 1, isPrimary: false },
  ]);
  const bare = updateEntry({ destination: "Build", buildId: "b", words: line, photos: [], visibility: "PUBLIC" });
  expect(Object.keys(bare)).not.toEqual(expect.arrayContaining(["images"]));
  expect(bare).toMatchObject({ kind: "build", updateType: "MODIFICATION" });
});
