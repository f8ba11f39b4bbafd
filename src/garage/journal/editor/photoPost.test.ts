import { photoPostFields, photoPostProblem } from "./photoPost.rules";

test("a photo post takes its title from the caption's first line, and can't be sent until every photo is uploaded", () => {
  expect(["\n\nDusk\nby the lake", " ", "x".repeat(90)].map((caption) => photoPostFields(caption, []).title)).toEqual([
    "Dusk",
    "Photos",
    "x".repeat(80),
  ]);
  expect(photoPostProblem("b", [{ status: "uploading" }, { status: "failed" }])).toMatch(/didn’t upload/);
  expect(photoPostProblem("b", [{ status: "done" }])).toBe("");
});
